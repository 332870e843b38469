namespace Engine;

/// <summary>Brings the samples of one playing sound to the device, a little ahead of what is heard.</summary>
internal sealed class SoundVoice(PlayingSound sound)
{
    /// <summary>A stall of the program that is shorter than this isn't heard.</summary>
    private const double SecondsAhead = 2;

    /// <summary>At first use the samples come a little late: up to here the sound is still played whole.</summary>
    private const double LateStart = .25;

    /// <summary>A wave that is cut or joined in its middle would click.</summary>
    private const double SoftEdge = .008;

    /// <summary>In one step. A volume that jumps would click too.</summary>
    private const float LargestChangeOfVolume = .15f;

    private readonly SoundFormat format = sound.Clip.Format;
    private Task<short[]>? samples;
    private bool wasHeard;
    private int next;
    private float volume;

    public PlayingSound Sound => sound;
    public ISoundStream? Stream { get; private set; }
    public bool IsOver { get; private set; }

    /// <param name="level">That of the sound's group.</param>
    public void Send(ISoundDevice device, float level)
    {
        var wasStopped = !sound.IsPlaying && !sound.HasFinished;
        if (wasStopped || (sound.IsPlaying && sound.IsHalted))
        {
            // A long frame, such as one that opens a scene, can pass the whole fade.
            Cut(wasStopped ? Math.Max(SoftEdge, sound.FadeOut) : SoftEdge);
            IsOver = wasStopped;
            return;
        }
        samples ??= sound.Clip.Samples();
        if (!samples.IsCompleted)
            return;
        if (samples.Result.Length == 0)
        {
            IsOver = true;
            return;
        }
        if (Stream == null)
        {
            Begin(device);
            volume = sound.Gain * level;
        }
        else if (sound.HasFinished)
        {
            Leave();
            return;
        }
        volume += Math.Clamp(sound.Gain * level - volume, -LargestChangeOfVolume, LargestChangeOfVolume);
        Stream!.Volume = volume;
        Stream.Speed = sound.Speed;
        Fill(samples.Result);
    }

    private void Begin(ISoundDevice device)
    {
        Stream = device.Open(format.Rate, format.Channels);
        if (!wasHeard && sound.Position > LateStart)
            sound.BeginLate();
        next = wasHeard || sound.Position > LateStart ? Math.Min((int)Math.Round(sound.Position * format.Rate), format.Frames) : 0;
        wasHeard = true;
        if (next > 0)
            Stream.Put(TakeEdge(0, 1, SoftEdge));
    }

    private void Fill(short[] all)
    {
        var ahead = (int)(SecondsAhead * format.Rate * Math.Max(1, sound.Speed));
        for (var room = ahead - Stream!.Waiting; room > 0 && next < format.Frames;)
        {
            var count = Math.Min(room, format.Frames - next);
            Stream.Put(all.AsSpan(next * format.Channels, count * format.Channels));
            room -= count;
            next += count;
            if (next < format.Frames)
                continue;
            if (sound.Loop)
                next = 0;
            else
                Stream.Finish();
        }
    }

    private void Leave()
    {
        if (next < format.Frames)
            Cut(SoftEdge);
        Stream = null;
        IsOver = true;
    }

    private void Cut(double seconds)
    {
        Stream?.Finish(waiting =>
        {
            if (waiting == 0)
                return [];
            next = (next - waiting % format.Frames + format.Frames) % format.Frames;
            return TakeEdge(1, 0, seconds);
        });
        Stream = null;
    }

    /// <summary>Goes on from <see cref="next"/> for a moment, louder or softer on the way.</summary>
    private short[] TakeEdge(float from, float to, double seconds)
    {
        var count = Math.Min((int)(seconds * format.Rate), format.Frames - next);
        var edge = samples!.Result.AsSpan(next * format.Channels, count * format.Channels).ToArray();
        for (var i = 0; i < edge.Length; i++)
            edge[i] = (short)(edge[i] * (from + (to - from) * (i / format.Channels) / count));
        next += count;
        return edge;
    }
}
