/*
 * Lets a command that is registered once for a code, such as BaseReconnectCommand, pass its
 * message on to the handler that suits the game being played. The game type is read anew at each
 * request, so a change of game takes effect with the next message. The handlers themselves are
 * created on first use and kept by their concrete type.
 */
using common.comm;
using Engine;
using rummy.models;

namespace rummy.comm;

/// <summary>Picks the handler of the current game for the codes that differ between Gin and Contract. Tiles use those of Contract.</summary>
public sealed class CommandFactory
{
    private static readonly PerHost<CommandFactory> instance = new(() => new());

    private readonly Dictionary<Type, Command> handlers = [];

    public static CommandFactory Instance => instance.Value;

    private static bool IsGin => RummyModelManager.Instance.GetCurrGameType() == GameType.Gin;

    public BasePlayCommand GetPlayCommand(CommandsManager commandsManager) => IsGin ? Get<PlayCommand>(commandsManager) : Get<Rummy51PlayCommand>(commandsManager);

    public BaseReconnectCommand GetReconnectCommand(CommandsManager commandsManager) =>
        IsGin ? Get<ReconnectCommand>(commandsManager) : Get<Rummy51ReconnectCommand>(commandsManager);

    public BaseEndCommand GetEndCommand(CommandsManager commandsManager) => IsGin ? Get<EndRoundCommand>(commandsManager) : Get<Rummy51EndRoundCommand>(commandsManager);

    /// <summary>
    /// Needs no choice by game, because the Contract cheats are answered by commands of their own.
    /// </summary>
    public BaseCheatCommand GetCheatCommand(CommandsManager commandsManager) => Get<RummyCheatCommand>(commandsManager);

    private T Get<T>(CommandsManager commandsManager) where T : Command, new()
    {
        // The manager counts only when the handler is created: later calls get the same instance
        // with the first manager, and whatever the handler stores in itself outlives the message.
        if (!handlers.TryGetValue(typeof(T), out var handler))
            handlers.Add(typeof(T), handler = new T { CommandsManager = commandsManager });
        return (T)handler;
    }
}
