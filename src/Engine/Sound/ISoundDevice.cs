namespace Engine;

/// <summary>What sounds come out of. It runs by its own clock; what plays, and until when, is decided by the <see cref="SoundMixer"/>.</summary>
public interface ISoundDevice : IDisposable
{
    /// <summary>False until the device is there, and for ever on a machine without sound.</summary>
    bool IsOpen { get; }

    ISoundStream Open(int rate, int channels);

    /// <summary>Streams that start in one call stay together to the sample.</summary>
    void Start(IReadOnlyList<ISoundStream> streams);
}

/// <summary>One sound on its way to the device.</summary>
public interface ISoundStream : IDisposable
{
    float Volume { set; }
    float Speed { set; }

    /// <summary>How many frames are still to be played. At 0 the stream can be disposed without loss.</summary>
    int Waiting { get; }

    /// <summary>Adds samples without a gap after those that wait.</summary>
    void Put(ReadOnlySpan<short> samples);

    /// <summary>Says that nothing follows: what waits is played to its last sample.</summary>
    void Finish();

    /// <summary>Drops what waits and finishes with other samples, without a gap. The function gets the number of frames that waited.</summary>
    void Finish(Func<int, short[]> instead);
}
