using cardGames;
using common;
using Engine;

namespace rummy;

/// <summary>Adds the cues of the lobby and of the three games. The tile brand plays a cue's "(tiles)" entry wherever there is one.</summary>
public sealed class RummySoundsController : CardGamesSoundsController
{
    /// <summary>The notes of F major, in half steps from the d on which the counting of cards begins.</summary>
    private static readonly int[] Scale = [0, 2, 3, 5, 7, 8, 10];

    public static new RummySoundsController Instance => Singles.Get<RummySoundsController>();

    protected override void OnCreated()
    {
        base.OnCreated();
        if (MultiAppManager.GetApp() == MultiAppManager.App.Tessora)
            Host.SoundCues.Variant = "tiles";
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        ToastManager.ToastOpen += ToastOpen;
        AtEnd(() => ToastManager.ToastOpen -= ToastOpen);
        Host.Preferences.SetFloat(StateController.AudioForIntro, EffectVolume);
    }

    // The lobby and its menus
    public void PlayCancelButton() => Cue();
    public void PlayApplyButton() => Cue();
    public void PlayMoneyPop() => Cue();
    public void PlayTabSwitch() => Cue();
    public void PlaySelectAvatar() => Cue();
    public void PlayFooterButtonOpen() => Cue();
    public void PlayFooterButtonLocked() => Cue();
    public void PlayOpenMenu() => Cue();
    public void PlayCloseMenu() => Cue();
    public void PlaySwish() => Cue();
    public void ToastOpen() => Cue();
    public void PlayStayButton() => Cue();
    public void PlayDoorButton() => Cue();

    // The search for an opponent
    public void PlayMatchmakingEnter() => Cue();
    public void PlayMatchmakingSearchLoop() => PlayClip(nameof(PlayMatchmakingSearchLoop), loop: true);
    public void StopMatchmakingSearchLoop() => StopSfxClip(nameof(PlayMatchmakingSearchLoop));
    public void PlayMatchmakingOpponentFound() => Cue();

    // The card table
    public void PlayDeckBlink() => Cue();
    public void PlayKnock() => Cue();
    public void PlayGin() => Cue();
    public void PlayAddToMeld() => Cue();
    public void PlayScoreBubbles() => Cue();
    public void PlayAdditionalPoints() => Cue();
    public void PlayAdditionalPointsPt1() => Cue();
    public void PlayAdditionalPointsPt2() => Cue();
    public void PlayPassKnockButtonClicked() => Cue();
    public void PlayPlayerPickCardFromHand() => Cue();
    public void PlayPlayerPlacingCardOnTable() => Cue();
    public void PlayOppPickCardFromHand() => Cue();
    public void PlayDrawingCardFromDeck() => Cue();
    public void PlayPickUpCardFromPile() => Cue();
    public void PlayBestSortCardsReorder() => Cue();
    public void PlayBestSortButton() => Cue();
    public void PlayFoldingCards() => Cue();
    public void PlayDealing() => Cue();
    public void PlayDealingLastCard() => Cue();
    public void PlayInvalidAction() => Cue();
    public void PlayDeckShuffle() => Cue();
    public void PlayOppSeriesReveal() => Cue();
    public void PlayPlayerSeriesReveal() => Cue();
    public void PlayContractV() => Cue();
    public void PlayContractDisappear() => Cue();
    public void PlayPlayerStartOppoStart() => Cue();
    public void PlayeHunt() => Cue();
    public void PlayCardSelected() => Cue();
    public void PlayMeldDrop() => Cue();
    public void PlayCardPutBack() => Cue();
    public void PlayMeldSelected() => Cue();
    public void PlayDeadoowdPickAndPut() => Cue();
    public void PlayDeadoowdPick() => Cue();
    public void PlayDeadwoodPut() => Cue();
    public void PlayUndo() => Cue();
    public void PlayEndGameKavrelsAwardingSummary(bool victory) => CueFor(victory);

    /// <param name="index">Each card is a step higher than the one before, in the key of all cues.</param>
    public void PlayLoserCard(int index)
    {
        var (octave, step) = Math.DivRem(index, Scale.Length);
        PlayClip(nameof(PlayLoserCard)).Playing?.Speed = MathF.Pow(2, octave + Scale[step] / 12f);
    }

    // The tile table
    public void PlayIncomingRowTiles(bool top) => CueFor(top);
    public void PlayTessoraKnockTitle(bool goOut) => CueFor(goOut);
    public void PlayAddTile() => Cue();
    public void PlayPlaceMeld() => Cue();
    public void PlaySwitchJoker() => Cue();
    public void PlayShowGoingOutButton() => Cue();
    public void PlayShowHuntButton() => Cue();
    public void PlayMoveTileInRack() => Cue();
    public void PlayLoserTile() => Cue();

    // Timed events
    public void PlayTopicalWheelStart() => Cue();
    public void PlayTopicalWheelStop() => Cue();
    public void PlayTopicalWheelLoop(bool isLoop) => PlayClip(nameof(PlayTopicalWheelLoop), isLoop);
    public void StopTopicalWheelLoop() => StopSfxClip(nameof(PlayTopicalWheelLoop));
    public void PlayTopicalWheelPrize() => Cue();
    public void PlayTopicalInGameEventBloop1() => Cue();
    public void PlayTopicalInGameEventBloop2() => Cue();
    public void PlayTopicalInGameEventSparkles1() => Cue();
    public void PlayTopicalInGameEventSparkles2() => Cue();
}
