using cardGames.models;
using Engine;

namespace rummy.models;

/// <summary>
/// The melds on the table. The client names a meld by its key, which outlives changes to the meld; the server by its own id.
/// </summary>
public class OnTableMeldsModel
{
    private static readonly PerHost<OnTableMeldsModel> instance = new(() => new());

    private readonly List<Meld> OnTableMelds = [];

    public static OnTableMeldsModel Instance => instance.Value;

    /// <summary>Set by the match. Called when the server names a meld that isn't here: its data of the table mends that.</summary>
    public Action? ForceReconnect { get; set; }

    /// <summary>Returns the meld's key: the given one, or else the next number.</summary>
    public string AddMeld(Meld meld, string? meldID = null)
    {
        meld.Rummy51ID = meldID ?? (OnTableMelds.Count + 1).ToString();
        OnTableMelds.Add(meld);
        return meld.Rummy51ID;
    }

    public void RemoveMeldById(string meldId) => OnTableMelds.RemoveAt(GetMeldIndexById(meldId));

    public Meld? GetMeldById(string meldId) => OnTableMelds.Find(meld => meld.Rummy51ID == meldId);

    public string? GetMeldIDByRummmy51Id(string Rummy51ID) => Registered(Rummy51ID).ID;

    public string GetRummmy51IdByMeldID(string MeldID)
    {
        if (OnTableMelds.Find(meld => meld.ID == MeldID) is { Rummy51ID: { } key })
            return key;
        ForceReconnect?.Invoke();
        throw new InvalidOperationException($"tried to retrieve meld id {MeldID} but none was found. hopefully a reconnect will fix it");
    }

    public void UpdateMeldID(string rummy51ID, string meldID)
    {
        if (GetMeldById(rummy51ID) is { } meld)
            meld.ID = meldID;
    }

    public int GetMeldIndexById(string meldId) => OnTableMelds.FindIndex(meld => meld.Rummy51ID == meldId);

    public string AddToExistingMeld(string meldID, Card card)
    {
        Registered(meldID).Add(card);
        return meldID;
    }

    public List<Meld> GetAllMelds() => OnTableMelds;

    public void Clear() => OnTableMelds.Clear();

    private Meld Registered(string key) =>
        GetMeldById(key) ?? throw new ArgumentException($"No meld on the table has the key {key}.");
}
