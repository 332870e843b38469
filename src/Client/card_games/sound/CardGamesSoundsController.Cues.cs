/*
 * Gives the game's sounds methods to call and turns each call into the name of a clip. Cue and
 * CueFor receive the calling method's name through CallerMemberName, so ButtonToggle plays
 * "ButtonToggle", and renaming the method asks for another clip. CueFor adds its argument in
 * brackets, which lets one method choose among several clips. Methods that need a delay, a loop, a
 * second clip or a later stop pass the name themselves.
 */
using common.ims.model;
using Engine;

namespace cardGames;

// The cues of the meta-game and the card table. The table of cues says for each name when it is played.
public partial class CardGamesSoundsController
{
    // Popups, buttons and navigation
    public void PopupSound(bool open) => CueFor(open);
    public void PopupClose() => Cue();
    public void ButtonClicked() => Cue();
    public void ButtonToggle() => Cue();
    public void ButtonSetSliderClickedMin() => Cue();
    public void ButtonSetSliderClickedMax() => Cue();
    public void SliderValueChangedSFX() => Cue();
    public void TabsSFX() => Cue();
    public void LobbyNav() => Cue();
    public void TableUnlocked() => Cue();
    public void CollectibleUnlocked() => Cue();
    public void Achievements() => Cue();
    public void PlayOnBoarding() => Cue();

    // The card table
    public void StartTurn() => Cue();
    public void CardDragged() => Cue();
    public void CardDealt() => Cue();
    public void CardsFlip() => Cue();
    public void CardThrown() => Cue();
    public void GameLose() => Cue();

    // The end of a match, levels, coins and chat
    public void PlayEndGameWin() => Cue();
    public void PlayEndGameLose() => Cue();
    public void PlayEndGameAvatarsAppearWin() => Cue();
    public void PlayNewGameButton() => Cue();
    public void PlayQuitButton() => Cue();
    public void EndGameKavrelStamp() => Cue();
    /// <summary>
    /// A bool is written with a capital letter: victory asks for
    /// "PlayEndGameKavrelsEntrance(True)", defeat for "PlayEndGameKavrelsEntrance(False)".
    /// </summary>
    public void PlayEndGameKavrelsEntrance(bool victory) => CueFor(victory);
    public void PlayEndGameKavrelsBobblesDiff(bool victory) => CueFor(victory);
    public void PlayCoinsForPoints() => Cue();
    public void XPUpdate() => Cue();
    /// <summary>
    /// Cue takes no delay, so the name is passed by hand; nameof keeps it equal to the method's
    /// name when that is renamed.
    /// </summary>
    public void LevelUp() => PlayClipWithDelay(nameof(LevelUp), .18f);
    public void Coins_Balance() => Cue();
    public void Coins_Trail() => Cue();
    public void ChatOpenClose(bool open) => CueFor(open);
    public void ChatBubble() => Cue();
    public void GemWin() => Cue();
    public void StageCleared() => Cue();
    public void SummaryScreen() => Cue();

    // Avatars
    public void AvatarHappy(bool man) => CueFor(man);
    public void AvatarAngry(bool man) => CueFor(man);
    public void AvatarSad(bool man) => CueFor(man);
    public void AvatarInLove(bool man) => CueFor(man);
    public void AvatarCursing(bool man) => CueFor(man);
    public void AvatarSleepy(bool man) => CueFor(man);

    // Contests and arenas
    public void Trigger_Bounce() => Cue();
    public void Trigger_BounceX3() => Cue();
    public void Trigger_ShootUp() => Cue();
    public void Trigger_BigWing() => Cue();
    public void Trigger_SmallWin() => Cue();
    public void Trigger_NumberGrowing() => Cue();
    public void Trigger_SmallTrail() => Cue();
    public void Trigger_SwitchPlaces() => Cue();
    public void Trigger_SnapToPosition() => Cue();
    public void Trigger_TooltipAppear() => Cue();
    public void Trigger_Slide() => Cue();
    public void Trigger_Enter() => Cue();
    public void BobbleJoin() => Cue();
    public void BobbleChange() => Cue();
    public void LeaderboardUnlocked() => Cue();
    public void ArenaFall() => Cue();
    public void ArenaJump() => Cue();
    public void ArenaWin() => Cue();

    // Missions and quests
    public void PlayMissionsUnlocked() => Cue();
    /// <summary>
    /// The number goes into the name unchecked: 3 asks for "PlayMissionSFX(3)". A new number
    /// therefore needs a clip under that name.
    /// </summary>
    public void PlayMissionSFX(int missionSFX) => CueFor(missionSFX);
    public void QuestSpin(bool slider) => CueFor(slider);
    public void MomentumNumber() => Cue();
    public void MomentumBar(bool full) => CueFor(full);
    /// <summary>
    /// The spelling is part of the clip's name, so method and cue can only be changed together.
    /// </summary>
    public void MomentumLlvUp() => Cue();
    /// <summary>
    /// PlayDuring doesn't add the caller's name, so the full name is built here, for example
    /// "QuestBarSlider(True)". When the motion ends, the clip is stopped only if its source still
    /// has this clip.
    /// </summary>
    public void QuestBarSlider(bool full, Motion growing) => PlayDuring(growing, $"{nameof(QuestBarSlider)}({full})");
    public void CollectGlitter() => Cue();
    public void QuestCompleted() => Cue();
    public void StageFX3Pipes() => Cue();
    public void StageFX1Pipe() => Cue();
    public void PlayPopSounds() => Cue();
    public void PlayPanelFlip() => Cue();
    public void PlayPanelSelector() => Cue();

    // Albums
    public void PlayAlbumButtonClicked() => Cue();
    /// <summary>
    /// Names the method that started the clip. Cue's automatic name would be that of this method,
    /// under which nothing was started.
    /// </summary>
    public void StopAlbumOpening() => StopSfxClip(nameof(PlayAlbumButtonClicked));
    public void PackInGame() => Cue();
    public void RarityManiaPackInGame() => Cue();
    public void UnlockCollectibles() => Cue();
    public void ReactivationIntroSfx() => Cue();
    public void StopReactivationIntroSfx() => StopSfxClip(nameof(ReactivationIntroSfx));
    public void SpinWildcard() => Cue();
    public void WildcardWhoosh() => Cue();
    public void WildcardSwapClick() => Cue();
    public void WildcardSwapIntro() => Cue();

    // The piggy bank
    public void PlayPiggySignSwooshIn() => Cue();
    public void PlayPiggyPurchaseButtonSFX() => Cue();
    public void PlayPiggyDeposit(bool successful) => CueFor(successful);

    // Card decks
    public void PlayShine() => Cue();
    public void PlayCardShine() => Cue();
    public void PlayDeckClick() => Cue();
    public void PlayCardsOut() => Cue();
    public void PlayDeckCardsSpread() => Cue();
    public void PlayDeckCardsReveal() => Cue();
    public void PlayDeckSwish() => Cue();
    public void PlayDeckSwitch() => Cue();
    public void PlayDeckButton() => Cue();

    // The slot machine
    public void PlaySlotWinIndicator() => Cue();
    /// <summary>
    /// Each index has its own clip: 0 asks for "SpinStop(0)", 1 for "SpinStop(1)".
    /// </summary>
    public void SpinStop(int index) => CueFor(index);
    public void SlotXPUpdate() => Cue();
    public void SlotTotalCount() => Cue();
    public void PlaySlotTrail() => Cue();
    public void PullSlotHandle() => Cue();

    // Bonuses and the shop
    public void MarkDays() => Cue();
    public void ClickedForBonus() => Cue();
    public void ShowPrize() => Cue();
    public void BonusBagExplode() => Cue();
    public void ShowTotalAmount() => Cue();
    public void CoinsFly() => Cue();
    public void CollectBonus() => Cue();
    /// <summary>
    /// ArrivalOf returns this method's name for goods with a CoinsValue above 0, and that of
    /// PlayBonusReceived for 0. Renaming either method changes the text that its callers get.
    /// </summary>
    public void PlayPurchaseSuccess() => Cue();
    public void PlayBonusReceived() => Cue();
    public void CashierSFX() => Cue();

    /// <summary>The opening sound of a popup that hands over these goods.</summary>
    public static string ArrivalOf(IMSGoodsList goods) => goods.CoinsValue > 0 ? nameof(PlayPurchaseSuccess) : nameof(PlayBonusReceived);

    // Parties
    public void PlayPartyPopup() => Cue();
    public void PlayPartyJoinLeave(bool join) => CueFor(join);
    public void PlayPartyMute() => Cue();

    public void GameWin()
    {
        // These names are fixed texts, so they don't follow the method's name. The first clip
        // starts at once, and the second waits 1.2 whether or not the first has ended.
        PlayClip("Game_Win1");
        PlayClipWithDelay("Game_Win2", 1.2f);
    }

    public void EndGameKavrelsComet()
    {
        // Both delays count from this call, so the bar's clip at .25 comes about .08 before the
        // main one at 1/3. The f in 3f matters: 1 / 3 in whole numbers would be 0.
        PlayClipWithDelay("EndGameKavrelsComet(bar)", .25f);
        PlayClipWithDelay(nameof(EndGameKavrelsComet), 1 / 3f);
    }

    /// <summary>
    /// The loop doesn't end by itself, so a call with true needs a later one with false. No channel
    /// is kept; the stop finds the clip by its name.
    /// </summary>
    public void PlayDeckRevealIntro(bool play)
    {
        if (play)
            PlayClip(nameof(PlayDeckRevealIntro), loop: true);
        else
            StopSfxClip(nameof(PlayDeckRevealIntro));
    }

    public void PlaySlotSidePanels()
    {
        PlayClip("Slot_paytable_slider1");
        PlayClip("Slot_paytable_slider2");
    }

    /// <returns>The clip's length in seconds, also when it is not heard: the animation is timed by it.</returns>
    public float InitDailyBonus()
    {
        // Cue must be called directly from here, because it takes the name of its caller. That
        // makes it the same clip whose length the next line looks up; from a helper method it
        // would play another name.
        Cue();
        return (float)Host.SoundCues.LengthOf(nameof(InitDailyBonus));
    }
}
