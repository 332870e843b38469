namespace Engine.Tests;

/// <summary>A sound device whose time passes as told, and that keeps what would have been heard.</summary>
internal sealed class RecordingDevice : ISoundDevice
{
    private readonly List<Stream> playing = [];

    public bool IsOpen { get; set; } = true;

    /// <summary>What came out, all sounds added up.</summary>
    public List<float> Heard { get; } = [];

    public int Streams => playing.Count(stream => !stream.IsDisposed);

    public ISoundStream Open(int rate, int channels) => new Stream();

    public void Start(IReadOnlyList<ISoundStream> streams) => playing.AddRange(streams.Cast<Stream>());

    public void Play(int frames)
    {
        for (var i = 0; i < frames; i++)
            Heard.Add(playing.Sum(stream => stream.Next()));
    }

    public void Dispose() { }

    private sealed class Stream : ISoundStream
    {
        private readonly Queue<short> waiting = new();

        public float Volume { get; set; }
        public float Speed { get; set; }
        public int Waiting => waiting.Count;
        public bool IsDisposed { get; private set; }

        public float Next() => waiting.TryDequeue(out var sample) ? sample * Volume : 0;

        public void Put(ReadOnlySpan<short> samples)
        {
            foreach (var sample in samples)
                waiting.Enqueue(sample);
        }

        public void Finish() { }

        public void Finish(Func<int, short[]> instead)
        {
            var samples = instead(waiting.Count);
            waiting.Clear();
            Put(samples);
        }

        public void Dispose() => IsDisposed = true;
    }
}
