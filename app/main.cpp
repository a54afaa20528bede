// Does nothing; without a return statement main answers 0.
int main() {}
