using System.Runtime.CompilerServices;
using common;
using Engine;
using Timer = Engine.Timer;

namespace cardGames;

/// <summary>Adds what lasts longer than one effect: background music, the music of features, and effects that are delayed or stopped later.</summary>
public partial class CardGamesSoundsController : SoundsController
{
    private const string LobbyMusic = "BG_Music(lobby)";
    private const string TableMusic = "BG_Music(table)";

    /// <summary>The slot machine's loops are composed to begin this long after its opening, so time scale must not stretch the wait.</summary>
    private const double SlotIntroSeconds = 5.9;

    private HeldChannel? m_spin_loop_channel;
    private HeldChannel? m_slot_intro_channel;
    private HeldChannel? m_timer_channel;
    private Timer? m_slot_loop_routine;

    public static new CardGamesSoundsController Instance => Singles.Get<CardGamesSoundsController>();

    public SoundSource m_Slot_Loop_Source1 { get; private set; } = null!;

    public SoundSource m_Slot_Loop_Source2 { get; private set; } = null!;

    /// <summary>The piece of the present scene.</summary>
    public string BG_Music { get; private set; } = LobbyMusic;

    protected override void OnCreated()
    {
        base.OnCreated();
        m_Slot_Loop_Source1 = AddSource("Slot_Loop_Source1");
        m_Slot_Loop_Source2 = AddSource("Slot_Loop_Source2");
    }

    protected override void OnStarted()
    {
        var background = BackgroundController.Instance;
        background.OnSessionTimeout += CleanAllSFXChannels;
        AtEnd(() => background.OnSessionTimeout -= CleanAllSFXChannels);
        BeginMusic(BG_Music);
    }

    protected override void OnUpdate()
    {
        var piece = BaseAsyncSceneLoader.Instance.CurrentScene == BaseAsyncSceneLoader.ActiveScene.Game ? TableMusic : LobbyMusic;
        if (piece != BG_Music)
            BeginMusic(piece);
    }

    public override void AdjustMusicAndSFX()
    {
        base.AdjustMusicAndSFX();
        SetVolume(m_Slot_Loop_Source1, EffectVolume);
        SetVolume(m_Slot_Loop_Source2, EffectVolume);
    }

    public override void HandleSFX(bool channel_on)
    {
        base.HandleSFX(channel_on);
        m_Slot_Loop_Source1.Enabled = channel_on;
        m_Slot_Loop_Source2.Enabled = channel_on;
    }

    /// <summary>Returns one of the clips, each as likely as the others; null if there is none.</summary>
    public string? PickRandomFromArray(IReadOnlyList<string>? array) => array is { Count: > 0 } ? array[Host.Random.Next(array.Count)] : null;

    /// <summary>Does nothing until the previous alert was stopped, even if its clip has ended.</summary>
    public virtual void PlayTurnTimerAlert() => m_timer_channel ??= Hold(nameof(PlayTurnTimerAlert));

    public virtual void StopTurnTimerAlert()
    {
        Stop(m_timer_channel);
        m_timer_channel = null;
    }

    public void SpinLoop(bool stop)
    {
        // A loop that lost its holder could never be stopped.
        Stop(m_spin_loop_channel);
        if (!stop)
            m_spin_loop_channel = Hold(nameof(SpinLoop), loop: true);
    }

    public void StartSlotIntro(bool start)
    {
        m_slot_loop_routine?.Cancel();
        if (!start)
        {
            Stop(m_slot_intro_channel);
            m_Slot_Loop_Source2.Stop();
            EndFeatureMusic(playBackground: true);
            return;
        }
        PlayBGMusic(stop: true);
        m_slot_intro_channel = Hold("Slot_music_intro");
        PutOn(m_Slot_Loop_Source1, "Slot_music_loop1", EffectVolume);
        PutOn(m_Slot_Loop_Source2, "Slot_music_loop2", 0);
        m_slot_loop_routine = Delay(SlotIntroSeconds, PlayBothLoops, Clock.Real);
    }

    public void PlayPiggyBreakSequence() => m_slot_intro_channel = Hold(nameof(PlayPiggyBreakSequence));

    public void StartPiggyMusicLoop(bool isSleeping) => BeginFeatureMusic(isSleeping ? "Sleeping_piggy_music_loop" : "Active_piggy_music_loop");

    public void StopPiggyMusic(bool startBGMusic) => EndFeatureMusic(startBGMusic);

    public void StartWildcardSwapMusic() => BeginFeatureMusic(nameof(StartWildcardSwapMusic));

    public void StopWildcardSwapMusic(bool playBG) => EndFeatureMusic(playBG);

    public void StopWildcardSwapMusicNoBG() => StopWildcardSwapMusic(playBG: false);

    public void StopWildcardSwapMusicStartBG() => StopWildcardSwapMusic(playBG: true);

    /// <summary>Plays the clip that has the name of the calling operation.</summary>
    protected void Cue([CallerMemberName] string clip = "") => PlayClip(clip);

    /// <summary>Plays one of the calling operation's clips: <c>PopupSound(true)</c>, <c>SpinStop(2)</c>.</summary>
    protected void CueFor<T>(T choice, [CallerMemberName] string clip = "") => PlayClip($"{clip}({choice})");

    /// <summary>The clip ends with the motion, also with one that is cancelled.</summary>
    private void PlayDuring(Motion motion, string clip)
    {
        var channel = Hold(clip);
        motion.WhenEnded(_ => Stop(channel));
    }

    // The music runs while it is muted too, so that raising the volume is enough to hear it.
    private void BeginMusic(string piece)
    {
        BG_Music = piece;
        SetBGMusic(piece);
        m_BG_Music_Source.Cue = piece;
        m_BG_Music_Source.Play();
    }

    private void BeginFeatureMusic(string clip)
    {
        PlayBGMusic(stop: true);
        PutOn(m_Slot_Loop_Source1, clip, EffectVolume);
        m_Slot_Loop_Source1.Play();
    }

    private void EndFeatureMusic(bool playBackground)
    {
        if (playBackground)
            PlayBGMusic(stop: false);
        m_Slot_Loop_Source1.Stop();
    }

    private void PlayBothLoops()
    {
        m_Slot_Loop_Source1.Play();
        m_Slot_Loop_Source2.Play();
    }

    private static void PutOn(SoundSource source, string clip, float volume)
    {
        source.Stop();
        source.Cue = clip;
        SetVolume(source, volume);
    }

    private HeldChannel Hold(string clip, bool loop = false) => new(PlayClip(clip, loop), clip);

    // The effect sources are shared: by now this one may play another effect.
    private void Stop(HeldChannel? held)
    {
        if (held is { } channel && channel.Source.Cue == channel.Clip)
            StopClip(channel.Source);
    }

    private readonly record struct HeldChannel(SoundSource Source, string Clip);
}
