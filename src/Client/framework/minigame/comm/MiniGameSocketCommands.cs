/*
 * Handles the replies that come through the game's socket, with one command class for each reply
 * code. MiniGameSocketCommand.Execute checks that MiniGameSocketImpl still waits for the code,
 * locks the queue, reads the status and lets the subclass's Handle pass the contents to the model
 * or controller. Afterwards it unlocks the queue and gives the transport the final status, which
 * wakes the waiting request. The constants are places in the message and must match the server's
 * order.
 */
using common.comm;
using Velmora.Bits.SocketNetworking;
using static Velmora.Bits.Minigame.MiniGameModel;

namespace Velmora.Bits.Minigame;

/// <summary>
/// The reply to one kind of request. It holds the game's queue while it is handled, and tells the transport how it has ended, also if
/// it can't be read. A reply that nobody waits for any more is dropped: its request counts as failed.
/// </summary>
public abstract class MiniGameSocketCommand : Velmora.Bits.SocketNetworking.Command
{
    /// <summary>
    /// The status stands first in each reply, so the places that subclasses read start at 1 or
    /// later.
    /// </summary>
    private const int STATUS = 0;

    public override QueueTypes QueueType => QueueTypes.Other;

    protected static MiniGamesController Controller => MiniGamesController.Instance;

    protected static MiniGameModel Model => MiniGameModel.Instance;

    /// <summary>
    /// Being async void it can't be awaited; the sender learns the outcome through
    /// OnCommandReceived instead.
    /// </summary>
    public override async void Execute(MMessage message)
    {
        // Comes before the lock, so a dropped reply doesn't touch the queue. A reply that arrives
        // after the request has timed out ends here, because its code is no longer listed.
        if (Controller.Comms is not MiniGameSocketImpl transport || !transport.IsAwaiting(Code))
            return;
        var queue = Controller.CommsGameAdapter;
        queue.LockCommandQueue(QueueType);
        // Assumes failure until the opposite is known: if the status itself can't be read, the
        // finally block reports this value.
        var status = (int)MiniGameResponseStatus.InternalServerError;
        try
        {
            status = message.GetInt(STATUS);
            if (status == (int)MiniGameResponseStatus.OK)
            {
                // Back to failure while Handle runs. If Handle throws, the transport gets
                // InternalServerError and not the OK that the server sent.
                status = (int)MiniGameResponseStatus.InternalServerError;
                await Handle(message);
                status = (int)MiniGameResponseStatus.OK;
            }
        }
        finally
        {
            // Runs after success, refusal and exception alike. Without the unlock the queue would
            // stay held, and without the report the request would wait for its timeout.
            queue.UnlockCommandQueue(QueueType);
            transport.OnCommandReceived(Code, status);
        }
        // Comes after the finally block because Refuse may throw; by then the queue is free and
        // the transport informed. An exception from Handle skips this step.
        if (status != (int)MiniGameResponseStatus.OK)
            Refuse(status);
    }

    /// <summary>
    /// Reads the contents of a reply whose status is OK. The queue stays locked until the returned
    /// task ends, and an exception makes the request fail.
    /// </summary>
    protected abstract Task Handle(MMessage message);

    /// <summary>
    /// Throws an exception with the status's message. Override it where a refusal should end
    /// quietly.
    /// </summary>
    protected virtual void Refuse(int status) => status.AsErrorMessage();
}

public sealed class MiniGameGetActivePlansCommand : MiniGameSocketCommand
{
    private const int PLAN_DATA = 1;

    // Places within the plan's data.
    private const int PLAN_TYPE = 0;
    private const int ACTIVE_PLAN = 1;
    private const int START_DATE = 2;
    private const int END_DATE = 3;
    private const int CDN_DATA = 4;
    private const int MAIN_CURRENCY_CAP = 5;

    // Places within the data of the content host.
    private const int ASSISTANT_TEXT_PATH = 0;
    private const int ASSET_BUNDLE_PATH = 1;
    private const int LOBBY_ICON_PATH = 2;

    public override string Code => "NA";

    /// <summary>
    /// Each path is wrapped in a block of its own, as its first entry. A missing block and an empty
    /// one throw different exceptions; either makes the request fail.
    /// </summary>
    public static string GetPathFromComposite(CompositeParam cdnData, int index)
    {
        if (!cdnData.ContainsComp(index))
            throw new NullReferenceException($"Could not fine composite params in CDN data at index {index}");
        return cdnData.IsEmptyComp(index)
            ? throw new InvalidDataException($"Composite Params at index {index} are empty")
            : cdnData.GetString(index, 0);
    }

    protected override async Task Handle(MMessage message)
    {
        var data = message.GetComp(PLAN_DATA);
        var paths = data.GetComp(CDN_DATA);
        var plan = data.GetInt(PLAN_TYPE).AsPlanType();
        // Read before the first write to the model, so that a missing screen or icon path leaves
        // the former plan untouched.
        var (screen, icon) = (GetPathFromComposite(paths, ASSET_BUNDLE_PATH), GetPathFromComposite(paths, LOBBY_ICON_PATH));
        Model.StartDate = data.GetLong(START_DATE);
        Model.EndDate = data.GetLong(END_DATE);
        Model.ActivePlan = data.GetInt(ACTIVE_PLAN);
        Model.MainCurrencyMaxCapacity = data.GetInt(MAIN_CURRENCY_CAP);
        Model.Plan = plan;
        Model.assistantTextPath = paths.GetString(ASSISTANT_TEXT_PATH);
        Model.assetBundlePath = screen;
        // The queue stays locked and the request's timeout keeps running while the picture loads.
        // If it can't be had, GetSpriteFromCDN gives null and the plan is still accepted.
        Model.MiniGameLobbyIcon = await Controller.GetSpriteFromCDN(icon);
        if (plan == PlanType.Lobby)
            Controller.OnPlansMessageReceived(Model.ActivePlan);
    }
}

public sealed class MiniGameGetUserPlanProgressCommand : MiniGameSocketCommand
{
    private const int ACTIVE_PLAN = 1;
    private const int PLAN_TYPE = 2;
    private const int STATE = 3;
    private const int NUM_STAGES = 4;
    private const int MAX_STAGE_REACHED = 5;
    private const int CURRENT_STAGE = 6;
    private const int SAFE_STAGES = 7;
    private const int COOLDOWN_EXPIRATION = 8;
    private const int MAIN_CURRENCY = 9;
    private const int SECONDARY_ITEM_CURRENCY = 10;
    private const int REVIVE_COST_LIST = 11;
    private const int STAGE_PRIZES = 12;
    private const int ACCUMULATED_TIER_GOODS = 13;
    private const int TIER_JACKPOT_PRIZES = 14;
    private const int ASSISTANT = 15;
    /// <summary>
    /// Place 16 isn't read, so the numbering jumps from 15 to 17.
    /// </summary>
    private const int TOTAL_REVIVES = 17;

    public override string Code => "NB";

    /// <summary>
    /// Coins and SuperStages aren't read from this message and keep the values of a new
    /// MiniGameProgress. A missing jackpot stays null, while missing tier goods become an empty
    /// list.
    /// </summary>
    protected override Task Handle(MMessage message)
    {
        var progress = new MiniGameProgress
        {
            // The message names the plan's id twice, and only this one counts.
            PlanId = Model.PlanId,
            Plan = message.GetInt(PLAN_TYPE).AsPlanType(),
            State = message.GetString(STATE),
            StagesAmount = message.GetInt(NUM_STAGES),
            MaxStageReached = message.GetInt(MAX_STAGE_REACHED),
            CurrentStage = message.GetInt(CURRENT_STAGE),
            SafeStages = message.GetComp(SAFE_STAGES).AsIntList(),
            CooldownEndDate = message.GetLong(COOLDOWN_EXPIRATION),
            Tickets = message.GetComp(MAIN_CURRENCY).AsMiniGameCurrency(),
            Gems = message.GetComp(SECONDARY_ITEM_CURRENCY).AsMiniGameCurrency(),
            ReviveCosts = message.GetComp(REVIVE_COST_LIST).AsIntList(),
            RevivesTotal = message.GetInt(TOTAL_REVIVES),
            NextStage = message.AsStagePrizes(STAGE_PRIZES),
            TierGoods = message.AsGoods(ACCUMULATED_TIER_GOODS) ?? new(),
            Jackpot = message.AsGoods(TIER_JACKPOT_PRIZES),
            Assistant = message.AsMiniGameAssistant(ASSISTANT),
        };
        // Written once the whole message has been read, and before TakeProgress, so that the
        // controller finds the new id in the model.
        Model.ActivePlan = message.GetInt(ACTIVE_PLAN);
        Controller.TakeProgress(progress);
        return Task.CompletedTask;
    }
}

public sealed class MiniGameUserPlayCommand : MiniGameSocketCommand
{
    private const int ACTION_TYPE = 3;
    private const int STATE = 4;
    private const int REVIVES_LEFT = 5;
    private const int MAIN_CURRENCY_BALANCE = 6;
    private const int SECONDARY_ITEM_BALANCE = 7;
    private const int TIER_GOODS = 8;
    private const int STAGE_PRIZES = 9;
    private const int ASSISTANT = 10;

    public override string Code => "NC";

    protected override Task Handle(MMessage message)
    {
        // A reply without stage prizes gives an empty list for what was won and none for the
        // others.
        var (won, others) = message.AsStagePrizes(STAGE_PRIZES) ?? (new(), []);
        Controller.OnPlayerAction(new()
        {
            RevivesLeft = message.GetInt(REVIVES_LEFT),
            ActionType = message.GetInt(ACTION_TYPE).AsUserAction(),
            MainCurrency = message.GetLong(MAIN_CURRENCY_BALANCE),
            SecondaryItemCurrency = message.GetLong(SECONDARY_ITEM_BALANCE),
            State = message.GetString(STATE),
            TierGoods = message.AsGoods(TIER_GOODS) ?? new(),
            WonGoods = won,
            OtherGoods = others,
            Assistant = message.AsMiniGameAssistant(ASSISTANT),
        });
        return Task.CompletedTask;
    }
}

public sealed class MiniGameCheatCommand : MiniGameSocketCommand
{
    public override string Code => "X4";

    /// <summary>
    /// The status is the whole reply. What follows a cheat, such as closing the game, is done by
    /// MiniGameSocketImpl when its request returns.
    /// </summary>
    protected override Task Handle(MMessage message) => Task.CompletedTask;

    /// <summary>The transport logs it.</summary>
    protected override void Refuse(int status) { }
}
