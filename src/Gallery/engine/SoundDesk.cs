/*
 * Plays sound cues by name through the game's sound controller and shows which one was started
 * last. OnStarted sets the sliders from the saved volumes and makes a button for each listed cue;
 * every button ends in Play, which keeps the started sound in last. OnUpdate reads last to move
 * the progress bar.
 */
using common;
using Engine;
using rummy;

namespace Gallery;

/// <summary>Plays the game's cues through its controller, and sets the player's volumes.</summary>
[Element]
public sealed class SoundDesk : Component
{
    private PlayingSound? last;

    public Node Cues { get; set; } = null!;
    public Template Entry { get; set; } = null!;
    public Slider Effects { get; set; } = null!;
    public Slider Music { get; set; } = null!;
    public Text Heard { get; set; } = null!;
    public ProgressBar Played { get; set; } = null!;

    private static RummySoundsController Sounds => RummySoundsController.Instance;

    private static StateController Saved => StateController.Instance;

    public void SetEffects(float volume)
    {
        // The volume is saved first, because AdjustMusicAndSFX gets no value and has to find it in
        // the saved settings.
        Saved.SaveSFX(volume);
        Sounds.AdjustMusicAndSFX();
    }

    public void SetMusic(float volume)
    {
        Saved.SaveMusic(volume);
        Sounds.AdjustMusicAndSFX();
    }

    public void SwitchEffects(bool on) => Sounds.ChannelOnOff(music_channel: false, on);

    public void SwitchMusic(bool on) => Sounds.ChannelOnOff(music_channel: true, on);

    public void TurnMusicUp() => Music.Value = .5f;

    public void PlaySix()
    {
        // All six are started in one go, so the bar and the text end up with LevelUp, the last
        // one.
        foreach (var name in new[] { "PlayGin", "Coins_Trail", "XPUpdate", "GemWin", "PlayKnock", "LevelUp" })
            Play(name);
    }

    public void OpenSlotMachine() => Sounds.StartSlotIntro(start: true);

    public void Stop()
    {
        Sounds.CleanAllSFXChannels();
        Sounds.StartSlotIntro(start: false);
    }

    protected override void OnStarted()
    {
        Effects.Value = Saved.GetSFXSetting();
        Music.Value = Saved.GetMusicSetting();
        // A cue whose Also names the cue itself gets no button.
        foreach (var name in Host.SoundCues.All.Where(cue => cue.Key != cue.Value.Also).Select(cue => cue.Key))
        {
            var button = Entry.Open<Button>(Cues);
            button.Caption = name;
            button.Clicked += () => Play(name);
        }
    }

    /// <summary>
    /// The share of the clip that has been played: 1.5 s of 6 s gives .25. It falls back to 0
    /// before the first sound and after the end of the last.
    /// </summary>
    protected override void OnUpdate() => Played.Amount = last is { IsPlaying: true } ? (float)(last.Position / last.Clip.Length) : 0;

    private void Play(string name)
    {
        var cue = Host.SoundCues.All[name];
        var source = Sounds.PlayClip(name, cue.Loop);
        last = source.Playing;
        Heard.Content = $"{cue.File}, {Host.SoundCues.LengthOf(name):0.0} s\non {source.Node.Name}\n{cue.When}";
    }
}
