namespace Engine;

public abstract partial class Host
{
    private static readonly string SoundFolder = Path.Combine(AppContext.BaseDirectory, "content", "sound");

    private SoundMixer? sound;

    // Read in every step, where nothing may be made anew.
    public SoundMixer Sound => sound ??= Services.Get(() => new SoundMixer(this, OpenSoundDevice()));

    /// <summary>The sounds by name: those that lie beside the program, and what is added.</summary>
    public SoundStore SoundStore => Services.Get(() =>
    {
        var store = new SoundStore(Log);
        if (Directory.Exists(SoundFolder))
            store.AddFolder(SoundFolder);
        return store;
    });

    /// <summary>What is played when; the table lies beside the sounds.</summary>
    public SoundCues SoundCues => Services.Get(() =>
    {
        var cues = new SoundCues(SoundStore, Sound, Log);
        var table = Path.Combine(SoundFolder, "cues.json");
        if (File.Exists(table))
            cues.Read(table);
        return cues;
    });

    /// <summary>None for a host that nobody hears.</summary>
    protected virtual ISoundDevice? OpenSoundDevice() => null;
}
