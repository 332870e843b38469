using Engine;
using platform;

namespace common.comm;

/// <summary>
/// Gives each received message to the command of its code. A command holds its queue while it runs and until somebody
/// releases the queue, at the latest when its animation has ended; what comes meanwhile waits in order. One release lets
/// one message through.
/// </summary>
/// <param name="owner">The component whose game time the release timer follows.</param>
public sealed class CommandsManager(Component owner)
{
    /// <summary>Commands of None never wait.</summary>
    public enum QueueTypes { None = 0, Game = 1, Other = 2 }

    private sealed class HeldMessages(QueueTypes type) : Queue<MMessage>
    {
        public QueueTypes Type => type;
        public bool IsHeld;
        public bool IsRunning;

        /// <summary>Asked for by the running command: the next message must not overtake what that one still has to do.</summary>
        public bool IsReleaseWanted;
    }

    private readonly Dictionary<string, Command> m_commands = [];
    private readonly HeldMessages[] queues = [new(QueueTypes.None), new(QueueTypes.Game), new(QueueTypes.Other)];
    private Engine.Timer? lockReleaseTimer;

    /// <summary>A command has failed in the middle of changing the table, so the table must be asked for as a whole. Its queue stays held.</summary>
    public event Action<MMessage>? OnGameCommandFailed;

    public IReadOnlyDictionary<string, Command> Commands => m_commands;

    /// <summary>Seconds of game time after which a Game queue that nobody released is released.</summary>
    public int LockReleaseTime { get; set; } = 10_000;

    public void RegisterCommand(string code, Command command)
    {
        m_commands.Add(code, command);
        command.CommandsManager = this;
    }

    public void OverrideCommand(string code, Command command)
    {
        if (!m_commands.Remove(code))
            LoggerController.Warning("tried to override unregistered command. registering instead.");
        RegisterCommand(code, command);
    }

    public void ExecuteCommand(MMessage message)
    {
        message.ReceivedAt = owner.Host.Time.Real;
        if (!m_commands.TryGetValue(message.Code, out var command))
        {
            LoggerController.Error("Unknown command for Code: " + message.Code);
            return;
        }
        var queue = QueueOf(command.QueueType);
        if (queue is { IsHeld: true, Type: not QueueTypes.None })
        {
            LoggerController.Write($"Command {message.Code} enqueded for later process");
            queue.Enqueue(message);
            return;
        }
        Run(queue, command, message);
        RunReleased(queue);
    }

    /// <summary>Lets the next message through; while a command of this queue runs, after that one.</summary>
    public void EnableCommandsQueue(QueueTypes queueType, string callerName)
    {
        LoggerController.Write($"releasing queue: {queueType} by: {callerName}");
        var queue = QueueOf(queueType);
        queue.IsReleaseWanted = true;
        if (!queue.IsRunning)
            RunReleased(queue);
    }

    public void DisableCommandsQueue(QueueTypes queueType)
    {
        LoggerController.Write("locking queue: " + queueType);
        Hold(QueueOf(queueType));
    }

    public void ClearCommandsQueues() => queues.Each(queue => ClearCommandsQueueOfType(queue.Type));

    public void ClearCommandsQueueOfType(QueueTypes queueType)
    {
        var queue = QueueOf(queueType);
        queue.Clear();
        (queue.IsHeld, queue.IsReleaseWanted) = (queue.IsRunning, queue.IsRunning);
    }

    public void ClearCommandsInQueueExceptWithCode(QueueTypes queueType, string exceptionCode)
    {
        var queue = QueueOf(queueType);
        for (var left = queue.Count; left > 0; left--)
        {
            if (queue.Dequeue() is var message && message.Code == exceptionCode)
                queue.Enqueue(message);
        }
    }

    public void LockAllQueues()
    {
        LoggerController.Write("locking all queues from execution");
        queues.Each(Hold);
    }

    public void ReleaseAllQueues()
    {
        LoggerController.Write("enabling all queues from execution");
        queues.Each(queue => EnableCommandsQueue(queue.Type, nameof(ReleaseAllQueues)));
    }

    public bool IsHeld(QueueTypes queueType) => QueueOf(queueType).IsHeld;

    public int GetNumberOfEnqueuedCommandsInQueue(QueueTypes queueType) => QueueOf(queueType).Count;

    private HeldMessages QueueOf(QueueTypes type) => queues[(int)type];

    private static void Hold(HeldMessages queue) => (queue.IsHeld, queue.IsReleaseWanted) = (true, false);

    private void Run(HeldMessages queue, Command command, MMessage message)
    {
        Hold(queue);
        queue.IsRunning = true;
        if (queue.Type == QueueTypes.Game)
        {
            LoggerController.Write("Game queue locked by command: " + message);
            StartLockReleaseTimer();
        }
        if (message.Code != CommandsBuilder.ECHO_CODE)
            Platform.Current.CrashReporter.Log(LoggerController.Secrets.Hide("Receiving - " + message));
        try
        {
            command.Execute(message);
            queue.IsRunning = false;
        }
        catch (Exception e)
        {
            queue.IsRunning = false;
            LoggerController.Error($"Command {message.Code} failed: {e}");
            queue.IsReleaseWanted = queue.Type != QueueTypes.Game;
            if (queue.Type == QueueTypes.Game)
                owner.Host.Raise(OnGameCommandFailed, message);
        }
    }

    private void RunReleased(HeldMessages queue)
    {
        while (queue.IsReleaseWanted)
        {
            (queue.IsHeld, queue.IsReleaseWanted) = (false, false);
            if (queue.Type == QueueTypes.Game)
                lockReleaseTimer?.Cancel();
            if (!queue.TryDequeue(out var message))
            {
                LoggerController.Write("but queue was empty");
                return;
            }
            Run(queue, m_commands[message.Code], message);
            if (queue.Count > 0)
                LoggerController.Write($"there are {queue.Count} commands waiting.");
        }
    }

    private void StartLockReleaseTimer()
    {
        lockReleaseTimer?.Cancel();
        var seconds = LockReleaseTime;
        lockReleaseTimer = owner.Delay(seconds, () =>
        {
            LoggerController.Write($"Lock release timer executed after {seconds} seconds!");
            EnableCommandsQueue(QueueTypes.Game, "lock release timer");
        });
    }
}
