using Engine;

namespace Gallery;

/// <summary>Plays the game's cues, one at a time.</summary>
[Element]
public sealed class SoundDesk : Component
{
    public Node Cues { get; set; } = null!;
    public Template Entry { get; set; } = null!;
    public SoundSource Source { get; set; } = null!;
    public Text Heard { get; set; } = null!;
    public ProgressBar Played { get; set; } = null!;

    public void SetEffects(float volume) => Host.Sound[SoundGroup.Effects].Volume = volume;

    public void SetMusic(float volume) => Host.Sound[SoundGroup.Music].Volume = volume;

    public void SwitchEffects(bool on) => Host.Sound[SoundGroup.Effects].Muted = !on;

    public void SwitchMusic(bool on) => Host.Sound[SoundGroup.Music].Muted = !on;

    public void PlayLobbyMusic() => Play("BG_Music(lobby)");

    protected override void OnStarted()
    {
        foreach (var name in Host.SoundCues.All.Where(cue => cue.Key != cue.Value.Also).Select(cue => cue.Key))
        {
            var button = Entry.Open<Button>(Cues);
            button.Caption = name;
            button.Clicked += () => Play(name);
        }
    }

    protected override void OnUpdate() => Played.Amount = Source.Playing is { IsPlaying: true } sound ? (float)(sound.Position / sound.Clip.Length) : 0;

    private void Play(string name)
    {
        Source.Cue = name;
        Source.Play();
        var cue = Host.SoundCues.All[name];
        Heard.Content = $"{cue.File}, {Source.Playing!.Clip.Length:0.0} s\n{cue.When}";
    }
}
