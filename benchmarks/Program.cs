using Benchmarks;

// "worst-hands" looks for the slowest of many hands, which an average hides; everything else goes to BenchmarkDotNet.
if (args is ["worst-hands"])
    WorstHands.Print();
else
    BenchmarkDotNet.Running.BenchmarkSwitcher.FromAssembly(typeof(Program).Assembly).Run(args);
