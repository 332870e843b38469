/*
 * Checks the queues that hold back messages until the command before them has been released.
 * Messages run through test commands that note what they did in one shared list, so the order of
 * that list is the order of execution. A command of the Game queue locks it when it runs, and one
 * release lets the next message through.
 */
using common.comm;
using Velmora.Bits;
using static common.comm.CommandsManager;

namespace Client.Tests;

public sealed class CommandQueueTests : IDisposable
{
    private readonly GameRun run = new();
    private readonly CommandsManager commands;
    private readonly List<string> told = [];

    public CommandQueueTests()
    {
        commands = new(MainThreadDispatcher.Instance);
        Register("G1", QueueTypes.Game);
        Register("G2", QueueTypes.Game);
        Register("E1", QueueTypes.None);
    }

    public void Dispose() => run.Dispose();

    private sealed class TestCommand(QueueTypes queue, Action<MMessage> execute) : Command
    {
        public override QueueTypes QueueType => queue;

        public override void Execute(MMessage message) => execute(message);
    }

    /// <summary>
    /// The note is made before the extra action, so a command that throws is still seen to have
    /// run.
    /// </summary>
    private void Register(string code, QueueTypes queue, Action? then = null) => commands.RegisterCommand(code, new TestCommand(queue, message =>
    {
        told.Add(message.Code + message.Params);
        then?.Invoke();
    }));

    /// <summary>
    /// The first two characters are the code and the rest is the only parameter: "G1a" is G1 with
    /// a.
    /// </summary>
    private void Receive(params string[] messages) => messages.ToList().ForEach(text => commands.ExecuteCommand(new(text[..2], new SimpleParam(text[2..]))));

    private void Release(QueueTypes queue = QueueTypes.Game) => commands.EnableCommandsQueue(queue, "test");

    [Fact]
    public void OneReleaseLetsOneMessageThroughInOrder()
    {
        Receive("G1a", "G2b", "E1", "G1c");
        Assert.Equal(["G1a", "E1"], told);
        // G1a ran at once and locked the queue for G2 as well, since both codes share it; E1
        // belongs to no queue and passed.
        Release();
        Assert.Equal(["G1a", "E1", "G2b"], told);
        Assert.Equal(1, commands.GetNumberOfEnqueuedCommandsInQueue(QueueTypes.Game));
        Release();
        // Nothing is waiting any more, so this release leaves the queue open and G1d runs on
        // arrival.
        Release();
        Receive("G1d");
        Assert.Equal(["G1a", "E1", "G2b", "G1c", "G1d"], told);
    }

    [Fact]
    public void AReleaseWithinACommandWaitsForItsEnd()
    {
        Register("O1", QueueTypes.Other, () =>
        {
            Release(QueueTypes.Other);
            told.Add("end");
        });
        // Locked beforehand so that the three messages pile up and a single release starts the
        // chain.
        commands.DisableCommandsQueue(QueueTypes.Other);
        Receive("O1a", "O1b", "O1c");
        Assert.Empty(told);
        Release(QueueTypes.Other);
        Assert.Equal(["O1a", "end", "O1b", "end", "O1c", "end"], told);
        Receive("O1d");
        Assert.Equal("end", told[^1]);
        commands.DisableCommandsQueue(QueueTypes.Other);
        // Each command releases the next from within itself; running them nested would go 10,000
        // calls deep.
        Receive([.. Enumerable.Repeat("O1x", 10_000)]);
        Release(QueueTypes.Other);
        Assert.Equal(0, commands.GetNumberOfEnqueuedCommandsInQueue(QueueTypes.Other));
    }

    [Fact]
    public void AFailedCommandStopsNoAnswersAndReportsTheTable()
    {
        Register("O1", QueueTypes.Other, () => throw new InvalidOperationException("bad answer"));
        Register("G3", QueueTypes.Game, () => throw new InvalidOperationException("bad move"));
        commands.OnGameCommandFailed += message => told.Add("ask for the table after " + message.Code);
        Receive("O1a", "O1b", "G3a", "G1b");
        // After a failure the Other queue goes on to O1b, but the Game queue stays locked: G1b
        // waits while the table is asked for.
        Assert.Equal(["O1a", "O1b", "G3a", "ask for the table after G3"], told);
        Assert.Equal(3, run.Host.TakeErrors().Count);
        Receive("??");
        Assert.Equal("Unknown command for Code: ??", Assert.Single(run.Host.TakeErrors()).Text);
    }

    [Fact]
    public void AForgottenQueueIsReleasedAfterALongGameTime()
    {
        commands.LockReleaseTime = 10;
        Receive("G1a");
        run.Host.Run(9);
        Receive("G1b", "G1c");
        // The time runs from G1a, not from the arrival of G1b: 9 + 1.1 exceeds 10. One message
        // gets through, and G1c waits again.
        run.Host.Run(1.1);
        Assert.Equal(["G1a", "G1b"], told);
        Release();
        Assert.Equal(["G1a", "G1b", "G1c"], told);
    }

    [Fact]
    public void QueuesAreClearedAsAWholeOrInPart()
    {
        Receive("G1a", "G1b", "G2c", "G1d", "G2e");
        commands.ClearCommandsInQueueExceptWithCode(QueueTypes.Game, "G2");
        Release();
        Assert.Equal("G2c", told[^1]);
        commands.ClearCommandsQueues();
        // Clearing drops the waiting G2e and also opens the lock, so G1f needs no release.
        Receive("G1f");
        Assert.Equal(["G1a", "G2c", "G1f"], told);
    }
}
