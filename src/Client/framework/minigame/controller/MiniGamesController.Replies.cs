using System.Collections;
using Engine;
using Velmora.Bits.Goods.Models;
using Velmora.Bits.Minigame.View;
using Velmora.Bits.SharedAssets;
using static Velmora.Bits.Minigame.MiniGameModel;

namespace Velmora.Bits.Minigame;

// A stage's prizes travel one reply ahead: the payment, the revive or the pick before brings them, and the pick's own reply brings the next ones.
public sealed partial class MiniGamesController
{
    private Routine? stageAdvance;

    /// <summary>A collect without a reply. The model may have gone on when the reply comes, and a new login has brought the goods already.</summary>
    private (VelmoraGoodsList Goods, int Plan, string? Login)? collect;

    /// <summary>The transport has read the player's progress.</summary>
    public void TakeProgress(MiniGameProgress progress)
    {
        TakeUnansweredCollect(progress);
        progress.StoreIn(Model);
        OnMiniGameCommandReceived(Model);
    }

    /// <summary>The model has the player's progress.</summary>
    public void OnMiniGameCommandReceived(MiniGameModel model)
    {
        // What was still moving belongs to the progress before.
        stageAdvance?.Stop();
        ExpirationCheck();
        if (_openMiniGamePopup)
        {
            _openMiniGamePopup = false;
            OpenNow(model);
        }
        host.Raise(model.onRefreshModel);
    }

    /// <summary>The server's reply to a move.</summary>
    public void OnPlayerAction(MiniGameActionModel reply)
    {
        var model = Model;
        if (reply.ActionType == UserAction.INVALID)
        {
            if (reply.Assistant.Count > 0)
                model.SetAssistant(reply.Assistant);
            return;
        }
        if (reply.SecondaryItemCurrency >= 0 && reply.SecondaryItemCurrency != model.SecondaryItemCurrency.balance)
            model.UpdateItemCurrencyBalance(reply.SecondaryItemCurrency);
        if (reply.MainCurrency >= 0 && reply.MainCurrency != model.MainCurrency.balance)
            model.UpdateMainCurrencyBalance(reply.MainCurrency);
        model.Coins = reply.Coins;
        if (reply.RevivesLeft >= 0)
            model.SetLives(reply.RevivesLeft);
        // A completed tier stays on the screen until its prizes have been handed over.
        if (model.State != MINIGAME_STATE_COMPLETED_TIER)
            model.SetState(reply.State);
        host.Log.Info($"Mini-game: the reply to '{(char)reply.ActionType}'.");
        model.SetAssistant(reply.Assistant);
        Apply(reply, model);
    }

    /// <summary>Tells the screens that the game is over for now.</summary>
    public void QuitGame() => host.Raise(Model.onGameQuit);

    private void Apply(MiniGameActionModel reply, MiniGameModel model)
    {
        switch (reply.ActionType)
        {
            case UserAction.PAY_WITH_TICKETS or UserAction.PAY_WITH_GEMS:
                model.SetGoods(reply.WonGoods, reply.OtherGoods);
                break;
            case UserAction.REVIVE:
                model.SetGoods(reply.WonGoods, reply.OtherGoods);
                host.Log.Info($"Mini-game: {reply.RevivesLeft} revives are left.");
                model.CallOnRevive();
                break;
            case UserAction.PLAY_NEXT_STAGE:
                model.NextTierGoods = reply.TierGoods;
                if (MiniGamePopupRef?.Content?.GetBelow<MiniGamePrizeBoxesView>(onlyActive: true) is { HasSelection: true } boxes)
                    boxes.OpenBoxes(() => UpdateModel(reply));
                else if (MiniGamePopupRef != null)
                    // The boxes have been shown anew since the pick.
                    SendMiniGameGetUserPlanProgressCommand(model.Plan, openPopup: false, VelmoraPopupAddMode.AddToQueueEnd);
                break;
            case UserAction.COLLECT:
                stageAdvance?.Stop();
                HandOver(model);
                break;
            case UserAction.QUIT:
                SendMiniGameGetUserPlanProgressCommand(model.Plan, openPopup: false, VelmoraPopupAddMode.AddToQueueEnd);
                break;
        }
    }

    /// <summary>The reply to a collect was lost, but if the run is over, the server has made it. Gems and tickets are credited before the progress sets them.</summary>
    private void TakeUnansweredCollect(MiniGameProgress progress)
    {
        if (collect is not { } sent || progress.State is not (MINIGAME_STATE_PENDING or MINIGAME_STATE_COOLDOWN))
            return;
        Model.Coins = progress.Coins;
        if ((sent.Plan, sent.Login) == (progress.PlanId, GeneralGameAdapter.GetLoginToken()))
            HandOver(Model);
        collect = null;
    }

    /// <summary>Gives the player his prizes, and tells the screen, if it is still there.</summary>
    private void HandOver(MiniGameModel model)
    {
        var prizes = collect?.Goods ?? model.TierGoods;
        collect = null;
        CreditTickets(model, prizes);
        GoodsGameAdapter.OnGoodsClaimed(prizes, Ticker.instance.Node, callback: null);
        // Until the progress comes he can press again, and must not get them twice.
        model.TierGoods = new();
        host.Raise(model.onPrizesCollected);
    }

    private static void CreditTickets(MiniGameModel model, VelmoraGoodsList prizes)
    {
        if (prizes.Goods.Find(good => good.TypeCode == GoodTicket.GOOD_TICKET) is { } tickets)
            model.UpdateMainCurrencyBalance(Math.Min(model.MainCurrencyMaxCapacity, model.MainCurrency.balance + tickets.Quantity));
    }

    // Void, so that an error is reported and not kept in a task that nobody looks at.
    private async void OpenNow(MiniGameModel model) => await OpenMiniGame(model, showLoadingPopup: true, _popupAddMode);

    private void UpdateModel(MiniGameActionModel reply) => stageAdvance = FrameLoop.StartRoutine(OnPrizeSelected(reply));

    /// <summary>All boxes are open: the run ends, or the player walks on to the next ones.</summary>
    private IEnumerator OnPrizeSelected(MiniGameActionModel reply)
    {
        var model = Model;
        if (model.NextStageWonGoods.IsFakeFailItem())
        {
            model.CallOnDisqualify();
            yield break;
        }
        model.UpdateTierGoods(reply.TierGoods);
        if (model.IsLastStage)
        {
            model.CallOnFinalLevelCompleted();
            yield break;
        }
        if (MiniGamePopupRef?.Content?.GetBelow<MiniGameAvatar>() is { } avatar)
            yield return avatar.MoveAvatar();
        host.Raise(model.onMaxStageUpdated);
        model.SetGoods(reply.WonGoods, reply.OtherGoods);
    }
}
