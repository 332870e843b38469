using common;
using Engine;
using rummy.controllers;

namespace rummy;

/// <summary>The sounds of the scripted tutorial. Only one arm of the experiment on the first games hears them.</summary>
[Element]
public sealed class TutorialSoundManager : Component
{
    private const int ArmWithSounds = 12;

    public string[] _audioClips = [.. Enumerable.Range(0, 3).Select(index => $"TutorialSoundManager._audioClips({index})")];

    [Names(ContentKind.Cue)]
    public string? onAwakeSound = "TutorialSoundManager.onAwakeSound";

    protected override void OnCreated() => Play(onAwakeSound);

    public void PlaySound(int i) => Play(_audioClips[i]);

    private static void Play(string? clip)
    {
        if (clip != null && GameController.Instance.experimentFTUE == ArmWithSounds)
            SoundsController.Instance.PlayClip(clip);
    }
}
