# cmake --install build/release --strip --prefix FOLDER: a game that plays there without the checkout.
install(TARGETS rvx rvx-web DESTINATION .)
install(DIRECTORY ${CMAKE_BINARY_DIR}/art DESTINATION . PATTERN rendered EXCLUDE)
install(DIRECTORY content DESTINATION . PATTERN art EXCLUDE PATTERN README.md EXCLUDE)
