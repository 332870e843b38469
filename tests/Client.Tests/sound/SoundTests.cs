/*
 * Checks what a player hears. The tests trigger cues, popups and features in a game that runs
 * without a screen, step the host's clock, and compare the clips and volumes that then play.
 * Effects shows the effect sources by position, so it also tells which source a cue took, while
 * Heard lists whatever sounds above volume zero, music included. A test that needs a certain brand
 * calls Restart first, which replaces the whole run. SetVolumes both stores the player's volumes
 * and applies them.
 */
using System.Reflection;
using cardGames;
using common;
using Engine;
using rummy;
using rummy.controllers;

namespace Client.Tests;

public sealed class SoundTests : IDisposable
{
    /// <summary>
    /// Not readonly, because Restart puts another run here. Host reads the field at each use and so
    /// follows the change.
    /// </summary>
    private GameRun run = new();

    public SoundTests() => Host.Step(.01);

    private HeadlessHost Host => run.Host;

    private static RummySoundsController Sounds => RummySoundsController.Instance;

    private static StateController Saved => StateController.Instance;

    /// <summary>The files on the five effect sources; a dash for an idle one.</summary>
    private static string Effects => string.Join(' ', Sounds.EffectSources.Select(source => source.IsPlaying ? NameOf(source.Playing!) : "-"));

    /// <summary>Everything that can be heard, with its volume.</summary>
    private string Heard => string.Join(", ", Host.Sound.Sounds.Where(sound => !sound.Paused && sound.Volume > 0).Select(sound => $"{NameOf(sound)} {sound.Volume:0.##}"));

    public void Dispose() => run.Dispose();

    [Theory]
    [InlineData("kavrels")]
    [InlineData("tessora")]
    public void EveryCueReachesASound(string brand)
    {
        Restart(brand);
        // Reflection finds the cues, so a newly added one is covered without a change here. What
        // remains are methods declared by CardGamesSoundsController or a class below it, without
        // property accessors, overrides of SoundsController's methods, names that begin with Stop,
        // and methods with two or more parameters.
        var cues = typeof(RummySoundsController).GetMethods()
            .Where(method => method.DeclaringType!.IsAssignableTo(typeof(CardGamesSoundsController)) && !method.IsSpecialName)
            .Where(method => method.GetBaseDefinition().DeclaringType != typeof(SoundsController) && !method.Name.StartsWith("Stop"))
            .Where(method => method.GetParameters().Length <= 1 && method.Name != nameof(Sounds.PickRandomFromArray)).ToList();
        // Without this, a filter that matches nothing would let the loop below pass unnoticed.
        Assert.NotEmpty(cues);
        // Calls whose argument means stop, so silence is right for them. The spelling must match
        // the text built in the loop, where a bool is written True or False.
        string[] stops = ["SpinLoop(True)", "StartSlotIntro(False)", "PlayDeckRevealIntro(False)"];
        foreach (var cue in cues)
        {
            foreach (var arguments in ArgumentsOf(cue))
            {
                // Clears what the previous cue left behind. Otherwise its sound would make Heard
                // non-empty and a silent cue would pass.
                Sounds.CleanAllSFXChannels();
                Sounds.StopPiggyMusic(startBGMusic: false);
                Host.Run(.5);
                cue.Invoke(Sounds, arguments);
                // Gives a cue that starts late up to 20 frames, a third of a second, and stops at
                // the first sound.
                for (var frame = 0; frame < 20 && Heard == ""; frame++)
                    Host.Step(1.0 / 60);
                var call = $"{cue.Name}({arguments.FirstOrDefault()})";
                Assert.True(Heard != "" || stops.Contains(call), $"{call} is silent.");
            }
        }

        // A cue without a parameter is called once, one with a bool twice, and another with 0, 1
        // and 2. Invoke throws for a parameter type that cannot take an int, so a cue of that kind
        // needs its own case here.
        static object[][] ArgumentsOf(MethodInfo cue) => cue.GetParameters() switch
        {
            [] => [[]],
            [var flag] when flag.ParameterType == typeof(bool) => [[true], [false]],
            _ => [[0], [1], [2]],
        };
    }

    [Theory]
    [InlineData("kavrels", "PlayKnock", "knock 0.6")]
    [InlineData("tessora", "PlayKnock", "tile-knock 0.6")]
    [InlineData("brisko", "PlayDealing", "card-deal 0.6")]
    [InlineData("tessora", "PlayDealing", "tile-deal 0.3")]
    [InlineData("tessora", "PlayDeckShuffle", "tiles-shuffle 0.15")]
    [InlineData("tessora", "PlayBestSortCardsReorder", "tiles-sort 0.24")]
    [InlineData("tessora", "PlayCardSelected", "tile-lift 0.6")]
    [InlineData("kavrels", "PlaySwitchJoker", "tile-joker 0.6")]
    [InlineData("kavrels", "ArenaFall", "arena-jump 0.6")]
    public void TheBrandChoosesClipAndVolume(string brand, string cue, string heard)
    {
        // The brand is the last part of the package id, so the run must be replaced before the cue
        // is looked up. Some clips are softened: dealing tiles gives 0.3, half of the 0.6 that
        // dealing cards gives.
        Restart(brand);
        Operations.Bind(Sounds, cue)();
        Assert.Equal(heard, Heard);
    }

    [Fact]
    public void AnEffectTakesTheFirstIdleSourceOrElseTheLastThatDoesNotLoop()
    {
        Sounds.PlayGin();
        Sounds.PlayMatchmakingSearchLoop();
        Sounds.PlayKnock();
        Sounds.PlayMatchmakingSearchLoop();
        Sounds.AvatarHappy(man: true);
        // All five sources are busy now. The fifth is the last one that doesn't loop, so this clip
        // replaces man-happy there.
        Sounds.AvatarHappy(man: false);
        Assert.Equal("gin searching knock searching woman-happy", Effects);
        // Two sources play the searching loop, and one call stops just the earlier of them.
        Sounds.StopMatchmakingSearchLoop();
        Assert.Equal("gin - knock searching woman-happy", Effects);
        Sounds.PlayTopicalWheelLoop(isLoop: false);
        Assert.Equal("gin wheel-turns knock searching woman-happy", Effects);
        // Again no source is idle. The loop takes the fifth, and gin then passes over the two
        // loops at the end and replaces knock on the third.
        Sounds.PlayMatchmakingSearchLoop();
        Sounds.PlayGin();
        Assert.Equal("gin wheel-turns gin searching searching", Effects);
        Sounds.StopMatchmakingSearchLoop();
        // Long enough for the clips that don't loop to run out, which leaves the one loop that was
        // not stopped.
        Host.Run(20);
        Assert.Equal("- - - - searching", Effects);
        Sounds.StartWildcardSwapMusic();
        BackgroundController.Instance.ForceSessionTimeout();
        Host.Run(.3);
        Assert.Equal("wild-card 0.6", Heard);
    }

    [Fact]
    public void AHeldSourceIsStoppedOnlyWhileItPlaysItsOwnClip()
    {
        Sounds.PlayTurnTimerAlert();
        // The second alert takes no further source, which is why the reels land on the second one.
        Sounds.PlayTurnTimerAlert();
        Sounds.SpinLoop(stop: false);
        Assert.Equal("time-is-short reels-turn - - -", Effects);
        Sounds.SpinLoop(stop: true);
        Host.Run(20);
        // The alert has run out but was not stopped, so this call starts nothing: gin and knock
        // get the first two sources.
        Sounds.PlayTurnTimerAlert();
        Sounds.PlayGin();
        Sounds.PlayKnock();
        // The sources that the alert and the reels once held now play gin and knock, so neither
        // stop may touch them. After its stop the alert can start again, on the third source.
        Sounds.StopTurnTimerAlert();
        Sounds.SpinLoop(stop: true);
        Sounds.PlayTurnTimerAlert();
        Assert.Equal("gin knock time-is-short - -", Effects);
        Sounds.StopTurnTimerAlert();
        Assert.Equal("gin knock - - -", Effects);
    }

    [Fact]
    public void ButtonsPopupsAndToastsFollowThePlayersVolume()
    {
        var button = Host.Templates.Open<Button>(Host.Scenes.Open("Test", SceneContent.From(_ => { })).Root);
        SetVolumes(effects: .25f, music: 0);
        MakeNoise();
        Assert.Equal("button 0.25, panel-open 0.25, notice 0.25", Heard);
        // Applies to sounds that are already playing, not just to later ones.
        SetVolumes(effects: 0, music: 0);
        Assert.Equal("", Heard);
        Host.Run(5);
        MakeNoise();
        // The cue returns a usable number even when muted, although no effect source plays.
        Assert.InRange(Sounds.InitDailyBonus(), .5, 10);
        Assert.Equal("- - - - -", Effects);

        void MakeNoise()
        {
            button.Click();
            PopupManager.Instance.ShowMessagePopup("Hello", AddMode.ShowAndRemove);
            ToastManager.Instance.ShowInstantToast("Hello");
        }
    }

    [Fact]
    public void MusicBeginsMutedAndComesBackAfterAFeature()
    {
        // Saving alone changes nothing that is heard; AdjustMusicAndSFX brings the stored volume
        // to the music.
        Saved.SaveMusic(.5f);
        Assert.Equal("", Heard);
        Sounds.AdjustMusicAndSFX();
        Assert.Equal("lobby 0.5", Heard);
        Host.Run(10);
        Sounds.StartPiggyMusicLoop(isSleeping: true);
        Host.Run(1);
        Assert.Equal("piggy-asleep 0.6", Heard);
        Sounds.StopPiggyMusic(startBGMusic: true);
        Host.Run(1);
        Assert.Equal("lobby 0.5", Heard);
        // The lobby music goes on from where the feature interrupted it: about ten seconds before
        // and one after. A restart would put it near 1.
        Assert.InRange(Host.Sound.Sounds.Single().Position, 11, 12);
        BaseAsyncSceneLoader.Instance.CurrentScene = BaseAsyncSceneLoader.ActiveScene.Game;
        Host.Run(1);
        Assert.Equal("table 0.5", Heard);
    }

    [Fact]
    public void DelayedCuesWaitInGameTimeAndTheSlotsLoopsInRealTime()
    {
        // Game time stands still while real time runs, so whatever is heard in the next steps was
        // timed by the real clock.
        Host.Time.Scale = 0;
        Sounds.EndGameKavrelsComet();
        Sounds.StartSlotIntro(start: true);
        Host.Run(5.8);
        Assert.Equal("slot-opening 0.6", Heard);
        Host.Run(.2);
        Sounds.StopSfxClip("Slot_music_intro");
        Host.Run(1);
        Assert.Equal("slot-layer-1 0.6", Heard);
        // The second layer becomes audible at once, without a step of the clock, when the volumes
        // are applied.
        Sounds.AdjustMusicAndSFX();
        Assert.Equal("slot-layer-1 0.6, slot-layer-2 0.6", Heard);

        Sounds.StartSlotIntro(start: true);
        // Stopping must also cancel the loops that are still waiting, or they would be heard
        // within the next seven seconds.
        Sounds.StartSlotIntro(start: false);
        Host.Run(7);
        Assert.Equal("", Heard);
        Host.Time.Scale = 1;
        // The comet's cues have waited since the start of the test. The first comes within .3
        // seconds of game time, the second between .3 and .35.
        Host.Run(.3);
        Assert.Equal("bar-fills - - - -", Effects);
        Host.Run(.05);
        Assert.Equal("bar-fills kavrels-fly - - -", Effects);
    }

    [Fact]
    public void RegisteredSourcesFollowTheEffectsUntilTheyGo()
    {
        var banner = new Node(Sounds.Node).Add<SoundSource>(source => source.Cue = "Banner.SFX");
        Sounds.AddIMSBannerAudioSource(banner);
        banner.Play();
        Assert.Equal("shine 0.6", Heard);
        SetVolumes(effects: .5f, music: 0);
        Assert.Equal("shine 0.5", Heard);
        Sounds.HandleSFX(channel_on: false);
        Sounds.PlayGin();
        Assert.Equal("", Heard);
        // A source that is gone must be left out when volumes are applied, so it keeps .5 instead
        // of getting 1.
        banner.Node.DestroyNow();
        SetVolumes(effects: 1, music: 0);
        Assert.Equal(.5f, banner.Volume);
    }

    [Fact]
    public void DownloadedContentFollowsTheEffectsAtAnyDepth()
    {
        var sounds = Host.Templates.Open("QuestSounds", Sounds.Node);
        SetVolumes(effects: 0, music: 1);
        // FillFX is still inactive here, so the volumes have to reach inactive nodes too.
        SoundsController.ApplyVolumesBelow(sounds);
        sounds.Find("FillFX")!.Active = true;
        Assert.Equal("lobby 1", Heard);
        SetVolumes(effects: .5f, music: 0);
        SoundsController.ApplyVolumesBelow(sounds);
        Assert.Equal("filling 0.5", Heard);
    }

    [Fact]
    public void AProgressPopupIsHeardOnlyIfItIsSeen()
    {
        var popups = CardGamesPopupManager.Instance;
        // The popup appears with a delay of between .2 and .3 seconds. Hidden before that, it
        // makes neither the opening nor the closing sound.
        foreach (var (seconds, open, close) in new[] { (.2, "", ""), (.3, "panel-open 0.6", "panel-open 0.6, panel-close 0.6") })
        {
            var progress = popups.ShowLoadingAssetPopup(image_url: null, popup_shown: null, close_delegate: null, cancel_delegate: null);
            Host.Run(seconds);
            Assert.Equal(open, Heard);
            popups.HidePopup(progress);
            Assert.Equal(close, Heard);
            Host.Run(1);
        }
    }

    [Theory]
    [InlineData(11, "- - - - -")]
    [InlineData(12, "welcome mission-done - - -")]
    public void OnlyOneArmOfTheExperimentHearsTheTutorial(int arm, string effects)
    {
        GameController.Instance.experimentFTUE = arm;
        Sounds.Node.Add<TutorialSoundManager>().PlaySound(2);
        Assert.Equal(effects, Effects);
    }

    /// <summary>
    /// Clip names are paths, so cues/door becomes door.
    /// </summary>
    private static string NameOf(PlayingSound sound) => Path.GetFileName(sound.Clip.Name);

    private static void SetVolumes(float effects, float music)
    {
        Saved.SaveSFX(effects);
        Saved.SaveMusic(music);
        Sounds.AdjustMusicAndSFX();
    }

    private void Restart(string brand)
    {
        // The old run ends before the new one begins. Dispose later ends whichever run is in the
        // field.
        run.Dispose();
        run = new(packageId: "game.rummy." + brand);
        Host.Step(.01);
    }
}
