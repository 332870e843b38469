using Benchmarks;

// "worst-hands" looks for the slowest of many hands and "socket" for the longest frame, which averages hide; everything else
// goes to BenchmarkDotNet.
if (args is ["worst-hands"])
    WorstHands.Print();
else if (args is ["socket"])
    SocketFrames.Print();
else
    BenchmarkDotNet.Running.BenchmarkSwitcher.FromAssembly(typeof(SocketFrames).Assembly).Run(args);
