/*
 * Plays a stage on one row of boxes. ShowBoxes closes the boxes and makes them clickable,
 * SelectBox stores the pick and sends the move, and OpenBoxes then reveals the picked box and the
 * others, sends the goods to the inventory, hides the row and calls back. The pick travels from
 * click to reveal in _selectedBox. New goods or a refresh lead to UpdateBoxes, which stops a
 * reveal that is still running.
 */
using System.Collections;
using Engine;
using static Velmora.Bits.Minigame.MiniGameModel;

namespace Velmora.Bits.Minigame.View;

/// <summary>A row of prize boxes. Whichever one the player picks reveals the stage's prize, and the others show what he has missed.</summary>
public sealed class MiniGamePrizeBoxesView : MiniGamePart
{
    public const string ANIM_BOXES_SHOW = "show";
    public const string ANIM_BOXES_HIDE = "hide";
    public const string ANIM_BOXES_HIDDEN = "hidden";

    private const float SecondsBeforeAnnouncement = .5f;

    private MiniGamePrizeBox? _selectedBox;
    private bool isSelecting;
    /// <summary>
    /// Counts the calls of ShowBoxes, so that a delayed announcement can tell whether it is still
    /// the latest.
    /// </summary>
    private int announcements;

    public List<MiniGamePrizeBox> prizeBoxes = [];
    public MiniGameGoodsInventory? _inventory;
    public Animator _anim = null!;
    public float _afterAllChestsOpenedPauseDuration = 1;
    public float _goodsToInventoryFlightDuration = 1;

    public int PrizeBoxCount => prizeBoxes.Count;

    /// <summary>The player has picked a box since the row was shown.</summary>
    public bool HasSelection => _selectedBox != null;

    public void SelectBox(MiniGamePrizeBox box)
    {
        // While a move is on its way no other is sent, and its reply would open this box.
        if (isSelecting || Controller.IsPlaying)
            return;
        // Stays true until the boxes are shown again or the row is enabled, so a second click
        // can't replace the pick.
        isSelecting = true;
        // Must be set before the boxes are opened, because OnBoxOpened learns only from here which
        // one to reveal.
        _selectedBox = box;
        prizeBoxes.ForEach(other => other.SetButtonActive(false));
        Controller.SendUserAction(_model!.Plan, UserAction.PLAY_NEXT_STAGE);
        Host.Raise(_model.onChestClicked);
    }

    /// <summary>Opens the boxes one after the other.</summary>
    public void OpenBoxes(Action? onCompleted) => Run(OnBoxOpened(onCompleted));

    public void HideBoxes(bool animate) => PlayIfShown(animate ? ANIM_BOXES_HIDE : ANIM_BOXES_HIDDEN);

    protected override void OnEnabled()
    {
        isSelecting = false;
        if (_model != null)
            UpdateBoxes();
    }

    protected override void Listen(MiniGameModel model, bool isOn)
    {
        Wire(ref model.onGoodsChanged, UpdateBoxes, isOn);
        Wire(ref model.onRefreshModel, UpdateBoxes, isOn);
    }

    protected override void OnModelSet(MiniGameModel model) => UpdateBoxes();

    private void UpdateBoxes()
    {
        // An inactive row is skipped and catches up in OnEnabled.
        if (!Node.IsActive)
            return;
        // What still opened belonged to the stage before.
        StopRoutines();
        // In other states, such as MINIGAME_STATE_DISQUALIFIED, the boxes stay as they are.
        if (_model!.State == MINIGAME_STATE_IN_PROGRESS)
            ShowBoxes();
        else if (_model.State is MINIGAME_STATE_PENDING or MINIGAME_STATE_COOLDOWN)
            HideBoxes(animate: false);
    }

    private void ShowBoxes()
    {
        isSelecting = false;
        _selectedBox = null;
        PlayIfShown(ANIM_BOXES_SHOW);
        foreach (var box in prizeBoxes)
        {
            box.Node.Active = true;
            box.Init(this, _inventory ??= OnScreen<MiniGameGoodsInventory>());
            box.ResetBox(_model!.IsLastStage);
        }
        // A row can be shown twice in a moment, but the assistant has one line for it.
        var announcement = ++announcements;
        // If two calls come within half a second, they get the numbers 1 and 2. The first callback
        // would find 1 against 2 and raise nothing, and the second raises onChestsAppear.
        After(SecondsBeforeAnnouncement, () =>
        {
            if (announcement == announcements && Node.IsActive)
                Host.Raise(_model!.onChestsAppear);
        });
    }

    private IEnumerator OnBoxOpened(Action? onCompleted)
    {
        // Without a pick or a model the routine ends here, and onCompleted is not called.
        if (_selectedBox is not { } selected || _model is not { } model)
            yield break;
        Host.Raise(model.onChestClicked);
        // Read before the first wait, so that the whole reveal uses one answer even if the model
        // moves on meanwhile.
        var isLastStage = model.IsLastStage;
        yield return selected.ShowBox(model.NextStageWonGoods, isSelected: true, isLastStage);
        // Raised only after the wait in ShowBox, so the assistant's face doesn't give the result
        // away before the box is open.
        Host.Raise(model.onChestOpened);
        var outcome = OutcomeOf(model.NextStageWonGoods);
        // After a bomb the other boxes stay closed and the pause is left out.
        if (outcome != PrizeOutcome.Fail)
        {
            var others = prizeBoxes.Where(box => box != selected && box.Node.Active);
            // Zip stops at the shorter of the two, so a box without goods stays closed. Each yield
            // waits for its box, which makes them open in turn.
            foreach (var (box, goods) in others.Zip(model.NextStageOtherGoods))
                yield return box.ShowBox(goods, isSelected: false, isLastStage);
            yield return Wait.Seconds(_afterAllChestsOpenedPauseDuration);
        }
        // The goods set off before the row hides, and the wait below lasts as long as their
        // flight, so onCompleted comes after the landing time.
        SendPrizes(outcome, selected, isLastStage);
        HideBoxes(animate: true);
        yield return Wait.Seconds(_goodsToInventoryFlightDuration);
        onCompleted?.Invoke();
    }

    private void SendPrizes(PrizeOutcome outcome, MiniGamePrizeBox selected, bool isLastStage)
    {
        // WinAll asks every box, and AddToInventory itself turns away those with fake goods. A
        // plain prize on the last stage was revealed as the jackpot, for which the box made no
        // goods view that could fly. Skips and bombs send nothing.
        if (outcome == PrizeOutcome.WinAll)
            prizeBoxes.ForEach(box => box.AddToInventory(_goodsToInventoryFlightDuration));
        else if (outcome == PrizeOutcome.Goods && !isLastStage)
            selected.AddToInventory(_goodsToInventoryFlightDuration);
    }

    /// <summary>
    /// The first test that matches decides, and whatever matches none counts as ordinary goods.
    /// </summary>
    private static PrizeOutcome OutcomeOf(Goods.Models.VelmoraGoodsList won) =>
        won.IsFakeFailItem() ? PrizeOutcome.Fail
        : won.IsSkipLevelItem() ? PrizeOutcome.SkipLevels
        : won.IsCollectAllItem() ? PrizeOutcome.WinAll
        : PrizeOutcome.Goods;

    private void PlayIfShown(string clip)
    {
        if (Node.IsActive)
            _anim.Play(clip);
    }
}
