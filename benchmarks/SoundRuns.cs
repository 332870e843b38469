using common;
using Engine;

namespace Benchmarks;

/// <summary>Listens to a match of each kind and to all that the lobby opens, with the sounds on and off, and lists what doesn't fit what is seen.</summary>
internal static class SoundRuns
{
    private const int Workers = 3;
    private const float Volume = .6f;

    /// <param name="way">One of the ways; null for all.</param>
    /// <param name="all">Anything lists every sound with its time.</param>
    public static void Print(string? way, string? all)
    {
        var runs = from name in way == null ? Playthrough.Ways.Keys : [way]
                   from volume in new[] { Volume, 0 }
                   select (name, volume);
        runs.AsParallel().WithDegreeOfParallelism(Workers).ForAll(run =>
        {
            var name = run.volume > 0 ? run.name : run.name + ", off";
            SoundWatch? watch = null;
            var findings = new List<string>();
            Playthrough.Ways[run.name](new(Watch, what => findings.Add($"{name} {watch!.Time:0.00} {what}"), isSeen: false));
            Console.WriteLine(string.Join('\n', findings.Append($"{name}: {watch!.Count} sounds in {watch.Time:0} s.")));

            void Watch(HeadlessHost host)
            {
                watch = new(host);
                watch.Heard += (time, what) => findings.Add($"{name} {time:0.00}   {what}");
                if (all != null)
                    watch.Begun += (time, what) => findings.Add($"{name} {time:0.00}     {what}");
                host.Stepping += _ => host.Do(() =>
                {
                    SetVolumes(run.volume);
                    watch.Listen();
                });
            }
        });
    }

    /// <summary>The player's settings are there after his login.</summary>
    private static void SetVolumes(float volume)
    {
        if (Singles.Find<StateController>() is not { } saved || Singles.Find<SoundsController>() is not { } sounds)
            return;
        if (saved.GetSFXSetting() == volume && saved.GetMusicSetting() == volume)
            return;
        saved.SaveSFX(volume);
        saved.SaveMusic(volume);
        sounds.AdjustMusicAndSFX();
    }
}
