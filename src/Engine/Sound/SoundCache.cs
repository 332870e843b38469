/*
 * Maps each clip to its decoding task and orders the entries by last use, so that a new clip
 * pushes out those unused for longest once the byte limit is passed.
 */
namespace Engine;

/// <summary>Keeps the decoded samples of the sounds that were used last.</summary>
internal sealed class SoundCache(long limit)
{
    private sealed record Entry(SoundClip Clip, Task<short[]> Samples);

    private readonly Dictionary<SoundClip, LinkedListNode<Entry>> entries = [];
    private readonly LinkedList<Entry> lastUsedFirst = [];

    public long Bytes { get; private set; }

    public Task<short[]> Get(SoundClip clip, Func<short[]> decode)
    {
        if (entries.TryGetValue(clip, out var known))
        {
            lastUsedFirst.Remove(known);
            lastUsedFirst.AddFirst(known);
            return known.Value.Samples;
        }
        // Kept while it still decodes, so a second request meanwhile shares this task.
        var samples = Task.Run(decode);
        entries[clip] = lastUsedFirst.AddFirst(new Entry(clip, samples));
        Bytes += SizeOf(clip);
        // The newest entry stays even when it alone exceeds the limit.
        while (Bytes > limit && lastUsedFirst.Count > 1)
            Drop(lastUsedFirst.Last!.Value.Clip);
        return samples;
    }

    /// <summary>Who is playing the sound keeps its samples until the end.</summary>
    public void Drop(SoundClip clip)
    {
        if (!entries.Remove(clip, out var entry))
            return;
        lastUsedFirst.Remove(entry);
        Bytes -= SizeOf(clip);
    }

    /// <summary>
    /// Reckoned from the format, so it is known before decoding ends: 1000 stereo frames count as
    /// 4000 bytes.
    /// </summary>
    private static long SizeOf(SoundClip clip) => (long)clip.Format.Frames * clip.Format.Channels * sizeof(short);
}
