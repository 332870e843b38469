using Engine;

namespace common;

/// <summary>Plays the sound beside it at the volume that the device had last: at the start nobody has logged in yet.</summary>
[Element]
public sealed class IntroSoundListener : Component
{
    protected override void OnCreated()
    {
        var intro = Node.Get<SoundSource>()!;
        intro.Volume = Host.Preferences.GetFloat(StateController.AudioForIntro, 1);
        // In a template the source is enabled only after this call, and until then it plays nothing.
        if (intro.IsRunning)
            intro.Play();
        else
            intro.PlayWhenEnabled = true;
    }
}
