// Stands before the gateway client in the address by which the layer loads it.
import "../../loader/bootstrap/built-ins";
