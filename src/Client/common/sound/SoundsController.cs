using System.Collections;
using Engine;

namespace common;

/// <summary>
/// Plays effects and background music at the player's volumes. A clip is the name of an entry in <c>content/sound/cues.json</c>,
/// which has the file and the factor of its volume.
/// </summary>
public class SoundsController : Component
{
    private const int EffectSourceCount = 5;
    private const double SecondsToFade = .2;

    private readonly List<SoundSource> m_aux_audio_sources = [];
    private SoundSource[] effectSources = [];
    private SoundSource[] effectAndSlotSources = [];
    private bool m_sfx_channels_on = true;
    private string? m_music;
    private double isQuietUntil;

    public static SoundsController Instance => Singles.Get<SoundsController>();

    /// <summary>Raised with the new effect volume.</summary>
    public event Action<float>? OnSFXVolumeChanged;

    /// <summary>The sources that all short clips share, in the order in which they are taken.</summary>
    public IReadOnlyList<SoundSource> EffectSources => effectSources;

    public SoundSource m_SFX_Slot1 { get; private set; } = null!;

    public SoundSource m_SFX_Slot2 { get; private set; } = null!;

    public SoundSource m_BG_Music_Source { get; private set; } = null!;

    protected static float EffectVolume => StateController.Instance.GetSFXSetting();

    private static float MusicVolume => StateController.Instance.GetMusicSetting();

    protected override void OnCreated()
    {
        effectSources = [.. Enumerable.Range(1, EffectSourceCount).Select(number => AddSource($"SFX_Source{number}"))];
        m_SFX_Slot1 = AddSource("SFX_Slot1");
        m_SFX_Slot2 = AddSource("SFX_Slot2");
        effectAndSlotSources = [.. effectSources, m_SFX_Slot1, m_SFX_Slot2];
        m_BG_Music_Source = AddSource("BG_Music_Source");
        // Nobody knows the player's music volume before the login.
        SetVolume(m_BG_Music_Source, 0);
        if (!Singles.First(this))
            return;
        Host.SoundCues.ControlPlayer = cue => PlayClip(cue);
        AtEnd(() => Host.SoundCues.ControlPlayer = null);
    }

    /// <summary>Plays a clip on the first idle effect source. If all five are busy it takes the last one that doesn't loop.</summary>
    /// <param name="volumeOptional">A factor on top of the player's effect volume and the clip's own factor.</param>
    /// <returns>The source, also when nothing was started.</returns>
    public SoundSource PlayClip(string? clip, bool loop = false, float volumeOptional = 1)
    {
        var source = GetFreeAudioSource();
        source.Volume = EffectVolume * volumeOptional;
        if (Host.Time.Game >= isQuietUntil)
            PlayMusic(source, clip, loop);
        return source;
    }

    /// <param name="delay">Seconds of game time.</param>
    public void PlayClipWithDelay(string clip, float delay)
    {
        Run(PlayLater());

        IEnumerator PlayLater()
        {
            yield return Wait.Seconds(delay);
            PlayClip(clip);
        }
    }

    /// <summary>Lets no clip begin for some seconds of game time, as when a curtain closes over a scene that still moves. What plays goes on.</summary>
    public void BeginNoClips(double seconds) => isQuietUntil = Host.Time.Game + seconds;

    /// <summary>Puts the clip on the source, and plays it unless the source is muted.</summary>
    public void PlayMusic(SoundSource source, string? clip, bool loop)
    {
        source.Stop();
        source.Cue = clip;
        if (clip != null && !source.Muted)
            source.Play(loop);
    }

    /// <summary>Stops the source and takes its clip away.</summary>
    public void StopClip(SoundSource? audio_source)
    {
        audio_source?.Stop();
        audio_source?.Cue = null;
    }

    /// <summary>Stops the first effect source that plays this clip, and no other.</summary>
    public void StopSfxClip(string audio_clip) => Array.Find(effectSources, source => source.IsPlaying && source.Cue == audio_clip)?.Stop();

    /// <summary>Fades all effects out, and forgets those that were to follow.</summary>
    public void CleanAllSFXChannels()
    {
        StopRoutines();
        effectSources.Each(source => source.Stop(SecondsToFade));
    }

    /// <summary>Chooses what <see cref="PlayBGMusic"/> starts. Null also stops the music.</summary>
    public void SetBGMusic(string? bg_music)
    {
        m_music = bg_music;
        if (bg_music == null)
            StopClip(m_BG_Music_Source);
    }

    /// <summary>Music that a feature has stopped goes on where it was.</summary>
    public void PlayBGMusic(bool stop)
    {
        if (stop)
        {
            m_BG_Music_Source.Pause();
            return;
        }
        m_BG_Music_Source.Resume();
        if (!m_BG_Music_Source.IsPlaying)
            PlayMusic(m_BG_Music_Source, m_music, loop: true);
    }

    public void ChannelAdjustment(bool music_channel, float value) => ChangeVolume(music_channel, value);

    /// <summary>Changes what is heard now. It saves nothing: the next clip takes the volume that <see cref="StateController"/> has.</summary>
    public void ChangeVolume(bool music_channel, float new_volume)
    {
        if (music_channel)
        {
            SetVolume(m_BG_Music_Source, new_volume);
            return;
        }
        foreach (var source in m_aux_audio_sources)
            SetVolume(source, new_volume);
        AdjustSFX(new_volume);
    }

    /// <summary>Applies the volumes that the player has saved.</summary>
    public virtual void AdjustMusicAndSFX()
    {
        ChangeVolume(music_channel: false, EffectVolume);
        ChangeVolume(music_channel: true, MusicVolume);
    }

    /// <summary>Sets the volume of the controller's own effect sources; those that views have registered keep theirs.</summary>
    public virtual void AdjustSFX(float value)
    {
        foreach (var source in effectAndSlotSources)
            SetVolume(source, value);
        Host.Raise(OnSFXVolumeChanged, value);
    }

    /// <summary>Switches all effect sources on or off, the registered ones too.</summary>
    public virtual void HandleSFX(bool channel_on)
    {
        m_sfx_channels_on = channel_on;
        foreach (var source in effectAndSlotSources.Concat(m_aux_audio_sources))
            source.Enabled = channel_on;
        Host.Raise(OnSFXVolumeChanged, channel_on ? 1f : 0f);
    }

    public void ChannelOnOff(bool music_channel, bool channel_on)
    {
        if (!music_channel)
        {
            HandleSFX(channel_on);
            return;
        }
        m_BG_Music_Source.Muted = !channel_on;
        if (channel_on)
            PlayBGMusic(stop: false);
        else
            StopClip(m_BG_Music_Source);
    }

    public void MuteAllChannels(bool mute)
    {
        foreach (var source in effectAndSlotSources.Append(m_BG_Music_Source))
            source.Muted = mute;
    }

    /// <summary>Lets a banner's source follow the effect volume and the effects' switch, until it is removed or destroyed.</summary>
    public void AddIMSBannerAudioSource(SoundSource audioSource)
    {
        Register(audioSource);
        audioSource.Enabled = m_sfx_channels_on;
    }

    public void RemoveIMSBannerAudioSource(SoundSource audioSource) => m_aux_audio_sources.Remove(audioSource);

    /// <summary>Lets a source of the timed event's popup follow the effect volume until it is destroyed.</summary>
    public void AddToipcalAudioSource(SoundSource audioSource) => Register(audioSource);

    /// <summary>Sets all sources below a downloaded template's "Sounds" node: those of its child "BGSound" are music, all others effects.</summary>
    public static void ApplyVolumesBelow(Node? sounds)
    {
        foreach (var child in sounds?.Children ?? [])
        {
            foreach (var source in child.AllBelow<SoundSource>())
                source.Volume = child.Name == "BGSound" ? MusicVolume : EffectVolume;
        }
    }

    protected SoundSource AddSource(string name) => new Node(Node, name).Add<SoundSource>();

    /// <summary>A source is muted exactly when its volume is 0.</summary>
    protected static void SetVolume(SoundSource source, float volume)
    {
        source.Volume = volume;
        source.Muted = volume == 0;
    }

    /// <summary>Music and other loops keep their source: whoever started them ends them. If all five loop, the last one gives way.</summary>
    private SoundSource GetFreeAudioSource() => Array.Find(effectSources, static source => !source.IsPlaying)
        ?? Array.FindLast(effectSources, static source => !source.Playing!.Loop) ?? effectSources[^1];

    private void Register(SoundSource source)
    {
        SetVolume(source, EffectVolume);
        if (m_aux_audio_sources.Contains(source))
            return;
        m_aux_audio_sources.Add(source);
        source.AtEnd(() => m_aux_audio_sources.Remove(source));
    }
}
