/*
 * Each Send passes the mixer's gains to the voices and sees whether a voice opened or gave up its
 * stream. New streams are started in one call, after they were filled. Given-up streams wait in a
 * list of their own until nothing is left to play, so a voice can go before its sound has faded.
 */
namespace Engine;

/// <summary>Makes a device play what the mixer says.</summary>
internal sealed class SoundFeed(ISoundDevice device, SoundMixer mixer) : IDisposable
{
    private readonly List<SoundVoice> voices = [];
    private readonly List<ISoundStream> starting = [];
    private readonly List<ISoundStream> leaving = [];

    public void Add(PlayingSound sound) => voices.Add(new(sound));

    public void Prepare(SoundClip clip)
    {
        if (device.IsOpen)
            clip.Samples();
    }

    public void Send()
    {
        leaving.RemoveAll(static stream =>
        {
            var isOver = stream.Waiting == 0;
            if (isOver)
                stream.Dispose();
            return isOver;
        });
        if (device.IsOpen)
            SendVoices();
        else
            voices.RemoveAll(static voice => !voice.Sound.IsPlaying);
    }

    private void SendVoices()
    {
        for (var i = 0; i < voices.Count; i++)
        {
            var voice = voices[i];
            // Sending can set the voice's stream to null, so the old one is remembered here to be
            // disposed later.
            var stream = voice.Stream;
            voice.Send(device, mixer[voice.Sound.Group].Gain);
            if (stream == null && voice.Stream != null)
                starting.Add(voice.Stream);
            else if (stream != null && voice.Stream == null)
                leaving.Add(stream);
        }
        voices.RemoveAll(static voice => voice.IsOver);
        // The voices have put their samples by now, so sounds that begin in one step start
        // together.
        if (starting.Count > 0)
            device.Start(starting);
        starting.Clear();
    }

    public void Dispose()
    {
        foreach (var voice in voices)
            voice.Stream?.Dispose();
        foreach (var stream in leaving)
            stream.Dispose();
        device.Dispose();
    }
}
