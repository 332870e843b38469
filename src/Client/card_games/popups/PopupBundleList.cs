using System.Text.Json.Nodes;
using common;
using common.utils;
using static cardGames.MAvatarController;

namespace cardGames;

/// <summary>The versions of the bundles from which popups come: those that ship with the program, and newer ones on the content host.</summary>
public sealed class PopupBundleList
{
    private readonly List<BundleData> entries = [];

    public IReadOnlyList<BundleData> Entries => entries;

    public BundleData? Find(string id) => entries.Find(entry => entry.Id == id);

    public void AddPackaged(JsonArray list) => entries.AddRange(list.Select(element => Read(element, isLocal: true, action: "add")));

    /// <summary>A new id or a higher version goes to the end of the list, in place of the entry that it outdates.</summary>
    public void MergeRemote(JsonArray list)
    {
        foreach (var remote in list.Select(element => Read(element, isLocal: false, action: element.Text("action"))))
        {
            if (Find(remote.Id) is { } known)
            {
                if (!int.TryParse(known.Version, out var knownVersion) || !int.TryParse(remote.Version, out var remoteVersion))
                {
                    LoggerController.Warning($"The popup bundle '{remote.Id}' is skipped: its versions '{known.Version}' and '{remote.Version}' must be whole numbers.");
                    continue;
                }
                if (knownVersion >= remoteVersion)
                    continue;
                entries.Remove(known);
            }
            entries.Add(remote);
        }
    }

    private static BundleData Read(JsonNode? element, bool isLocal, string action) =>
        new(element.Text("id"), element.Text("version"), element.Text("imageVersion"), isLocal, action);
}
