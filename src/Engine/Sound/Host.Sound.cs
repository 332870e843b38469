namespace Engine;

public abstract partial class Host
{
    public SoundMixer Sound => Services.Get(() => new SoundMixer(this, OpenSoundDevice()));

    /// <summary>The sounds by name; whoever has some adds them.</summary>
    public SoundStore SoundStore => Services.Get(() => new SoundStore(Log));

    public SoundCues SoundCues => Services.Get(() => new SoundCues(SoundStore, Sound, Log));

    /// <summary>None for a host that nobody hears.</summary>
    protected virtual ISoundDevice? OpenSoundDevice() => null;
}
