using Xunit.Sdk;
using Xunit.v3;

// Long classes would hold up the end of a run if each ran its tests one after the other. So tests share nothing that changes.
[assembly: Parallelization(Mode = ParallelMode.All)]
