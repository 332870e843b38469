/*
 * Sends the mini-game's requests through the socket and turns the separate replies into results
 * that can be awaited. The constructor registers the four commands with the game's adapter. Send
 * then lists a code in AwaitingCommandResponse, sends the message and waits until the matching
 * command has stored a status through OnCommandReceived, or until the time is up. The reply's
 * contents reach model and controller through the command; only success or failure comes back
 * here.
 */
using Engine;
using Velmora.Bits.Logging;
using Velmora.Bits.SocketNetworking;
using static Velmora.Bits.Minigame.MiniGameModel;

namespace Velmora.Bits.Minigame;

/// <summary>
/// Talks to the mini-game's server through the game's own socket, for games whose adapter lends it. One request of each code can be on
/// its way, and all cheats share theirs.
/// </summary>
public sealed class MiniGameSocketImpl : IMiniGameComm
{
    /// <summary>The first parameter of a cheat.</summary>
    private enum Cheat { PURGE_USER_PLAN = 0, AWARD_ADD_TICKET = 1, AWARD_ADD_GEMS = 2, SKIP_TIER = 3, SKIP_STAGE = 4 }

    private static readonly VelmoraLogger Log = new(typeof(MiniGameSocketImpl));

    private readonly Host host = Host.Current;
    private readonly MiniGameGetActivePlansCommand activePlans = new();
    private readonly MiniGameGetUserPlanProgressCommand progress = new();
    private readonly MiniGameUserPlayCommand play = new();
    private readonly MiniGameCheatCommand cheat = new();

    /// <summary>The requests on their way by code, with the status of the reply once it has come.</summary>
    private readonly Dictionary<string, int?> AwaitingCommandResponse = [];

    public MiniGameSocketImpl()
    {
        // The adapter must already be in place when this object is made, since replies can reach
        // the commands only through this registration.
        foreach (var command in (Command[])[activePlans, progress, play, cheat])
            Controller.CommsGameAdapter.RegisterCommand(command.Code, command.ExecuteDelegate, command.QueueType);
    }

    /// <summary>Seconds after which a request counts as failed.</summary>
    public double RequestTimeoutLength { get; set; } = 5;

    private static MiniGamesController Controller => MiniGamesController.Instance;

    public Task<bool> GetActivePlans() => Send(activePlans);

    public Task<bool> GetUserPlanProgress(PlanType planType) => Send(progress, planType.AsSocketServerEnum());

    /// <summary>
    /// Sends the plan's number, then the action's: REVIVE in the lobby plan goes out as 1, 3. A
    /// value without a number throws at once, before there is a task.
    /// </summary>
    public Task<bool> UserPlay(PlanType planType, UserAction action) => Send(play, planType.AsSocketServerEnum(), action.AsSocketServerEnum());

    public Task<bool> AwardGemsCheat(PlanType planType, int gemsNumber) => SendCheat(Cheat.AWARD_ADD_GEMS, planType, gemsNumber);

    public Task<bool> AwardTicketsCheat(PlanType planType, int ticketsNumber) => SendCheat(Cheat.AWARD_ADD_TICKET, planType, ticketsNumber);

    public Task<bool> SkipStagesCheat(PlanType planType, int stageId) => SendCheat(Cheat.SKIP_STAGE, planType, stageId);

    public Task<bool> SkipTiersCheat(PlanType planType, int tierId) => SendCheat(Cheat.SKIP_TIER, planType, tierId);

    public async Task<bool> PurgeUserPlanCheat(PlanType planType)
    {
        // Has no value after the plan, unlike the cheats that go through SendCheat.
        var isDone = await Send(cheat, (int)Cheat.PURGE_USER_PLAN, planType.AsSocketServerEnum());
        if (isDone)
            Controller.GeneralGameAdapter.Relogin();
        return isDone;
    }

    /// <summary>
    /// Stays true after the status has been stored, until Send wakes up and removes the entry.
    /// </summary>
    public bool IsAwaiting(string code) => AwaitingCommandResponse.ContainsKey(code);

    /// <summary>For the commands: their reply has been handled.</summary>
    public void OnCommandReceived(string code, int status)
    {
        // After a timeout the entry is gone. Storing the status anyway would bring it back, and
        // Send would then refuse each later request of that code.
        if (IsAwaiting(code))
            AwaitingCommandResponse[code] = status;
    }

    private async Task<bool> SendCheat(Cheat kind, PlanType planType, int value)
    {
        // The order is kind, plan, value: skipping to tier 7 in the lobby plan sends 3, 1, 7.
        var isDone = await Send(cheat, (int)kind, planType.AsSocketServerEnum(), value);
        if (isDone)
            Controller.CloseMiniGame();
        return isDone;
    }

    private async Task<bool> Send(Command command, params int[] parameters)
    {
        var code = command.Code;
        // Null marks a request without a reply. It is listed before the message goes out, because
        // commands drop replies to codes that aren't listed.
        if (!AwaitingCommandResponse.TryAdd(code, null))
        {
            host.Log.Error($"MinigameSocketImpl Error - Trying to invoke command {code} when response for this very command has not been received yet.");
            return false;
        }
        Controller.CommsGameAdapter.SendMessage(VelmoraMessages.Create(command, [.. parameters.Cast<object>()]));
        var sent = host.Time.Now;
        // The entry must stay in place during the wait, as the condition looks it up each time.
        await Ticker.instance.Until(Wait.Until(() => AwaitingCommandResponse[code] != null || HasReachedTimeout(sent)));
        // Takes the result and frees the code for the next request. A null status means that the
        // time ran out; a status stored by then counts even if the limit has passed too.
        AwaitingCommandResponse.Remove(code, out var status);
        if (status == null)
            Log.Error($"The reply to {code} has not come within {RequestTimeoutLength} seconds.");
        else if (status != (int)MiniGameResponseStatus.OK)
            Log.Error(MiniGameResponseStatuses.ToErrorMessage(status.Value));
        return status == (int)MiniGameResponseStatus.OK;
    }

    /// <summary>
    /// Reads the limit at each check, so a changed RequestTimeoutLength also applies to a request
    /// already on its way.
    /// </summary>
    private bool HasReachedTimeout(DateTimeOffset start) => (host.Time.Now - start).TotalSeconds >= RequestTimeoutLength;
}
