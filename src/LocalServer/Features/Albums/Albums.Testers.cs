/*
 * Brings albums into chosen states by admin commands, and builds a sample player's albums at his
 * first login. Most commands go through two local helpers, which look up the album, and the set
 * where one is needed, then run a small change on it. Those for packs and wild cards change the
 * player's belongings instead. SetUpSample depends on its order: the finished album is begun and
 * dated before Live is called, which then begins the current one behind it.
 */
using System.Text.Json.Nodes;
using static LocalServer.Answers;

namespace LocalServer;

// What testers can do to an album, and the sample player's one.
public sealed partial class Albums
{
    private const int MostGiven = 1_000;

    /// <summary>The cards that the sample player has of each set.</summary>
    private static readonly int[] sampleCards = [10, 9, 7, 8, 6, 5, 7, 10, 4, 3, 2];

    private void MapTesters(Commands commands)
    {
        Add("fullAlbum", (album, _) => album.Fill());
        Add("fullAlbumAwarded", (album, _) => Finish(album));
        Add("almostFullAlbum", (album, _) =>
        {
            album.Fill();
            TakeLastCard(album, album.Plan.Sets[^1]);
        });
        Add("clearAlbum", (album, _) => album.Clear());
        AddForSet("fullSet", (album, set) => album.Fill(set));
        AddForSet("almostFullSet", (album, set) =>
        {
            album.Fill(set);
            TakeLastCard(album, set);
        });
        AddForSet("clearSet", (album, set) => album.Clear(set));
        Add("giveKavrels", (album, request) => album.Gifts.Kavrels += Math.Clamp(request.Int("nSt"), 0, MostGiven));
        Add("setGiftsLevel", (album, request) => (album.Gifts.Level, album.Gifts.Points) = (Math.Clamp(request.Int("gLl"), 1, AlbumGifts.HighestLevel), 0));
        // More than the usual 4 cards asks for a bonus pack: nCs 6 gives one, nCs 4 a plain one.
        commands.Admin("admin/collectibles/givePack", (visit, request) =>
            Give(visit, request, request.Int("nCs") > new PackKind(1).Cards ? PackExtra.BonusCards : PackExtra.None));
        commands.Admin("admin/collectibles/giveJoker", (visit, request) => Give(visit, request, PackExtra.Wild));
        commands.Admin("admin/collectibles/clearPacks", (visit, request) =>
        {
            var packs = visit.Player.Belongings.Packs;
            // One rarity covers several ids: mRy 4 removes the packs 4, 14 and 24. The ids are
            // copied first, as the loop removes from the dictionary they come from.
            foreach (var id in packs.Keys.Where(id => PackKind.ById(id).Rarity == request.Int("mRy")).ToList())
                packs.Remove(id);
            return Success();
        });

        // Without an aId, Find returns the live album and begins one if needed, so only an unknown
        // id fails here.
        void Add(string command, Action<PlayerAlbum, Request> change) => commands.Admin("admin/collectibles/" + command, (visit, request) =>
        {
            if (Find(visit, request) is not { } album)
                return NoAlbum();
            change(album, request);
            return Success();
        });

        void AddForSet(string command, Action<PlayerAlbum, AlbumSet> change) => commands.Admin("admin/collectibles/" + command, (visit, request) =>
        {
            if (Find(visit, request) is not { } album || album.Plan.Sets.FirstOrDefault(set => set.Id == request.Int("sId")) is not { } set)
                return NoAlbum();
            change(album, set);
            return Success();
        });
    }

    /// <summary>
    /// With each prize marked as paid, the state becomes A and no claim succeeds.
    /// </summary>
    private static void Finish(PlayerAlbum album)
    {
        album.Fill();
        album.PaidSets = [.. album.Plan.Sets.Select(set => set.Id)];
        album.IsPaid = true;
    }

    /// <summary>A prize that has been paid stays paid: the set could otherwise be completed and paid again and again.</summary>
    private static void TakeLastCard(PlayerAlbum album, AlbumSet set) => album.Copies.Remove(set.Cards[^1].Id);

    private static JsonObject Give(Visit visit, Request request, PackExtra extra)
    {
        // Lifts a rarity too low for the kind: a wild card with mRy 2 becomes 4, a bonus pack with
        // mRy 1 becomes 2.
        var lowest = extra switch { PackExtra.Wild => PackKind.LowestWildCard, PackExtra.BonusCards => 2, _ => 1 };
        visit.Give(new() { Packs = [new(Math.Clamp(request.Int("nPs"), 0, MostGiven), Math.Clamp(request.Int("mRy"), lowest, PackKind.HighestRarity), extra)] });
        return Success();
    }

    /// <summary>An album that is more than half full, with something to open of every kind, and a finished one before it.</summary>
    private static void SetUpSample(Visit visit)
    {
        var earlier = Begin(visit, AlbumPlan.Earlier[0], visit.Now);
        Finish(earlier);
        // Begun two seasons back, it doesn't count as taken up in the present one, so its offer
        // stays open.
        earlier.Starts = visit.Now - 2 * seasonLength;
        earlier.Ends = visit.Now - seasonLength;

        var album = Live(visit);
        // Zip stops at the shorter list, so a set without a number stays empty.
        foreach (var (set, cards) in album.Plan.Sets.Zip(sampleCards))
            album.Fill(set, cards);
        album.PaidSets = [.. album.Plan.Sets.Where(album.IsCompleteSet).Select(set => set.Id)];
        // Next stays null and the kavrels equal the price, so one gift can be opened at once.
        // Three gifts lead from 2 points to level 4.
        album.Gifts = new() { Kavrels = AlbumGifts.Price, Level = 3, Points = 2 };
        visit.Give(new()
        {
            Packs =
            [
                new(Count: 3, Rarity: 1), new(Count: 1, Rarity: 2, PackExtra.BonusCards), new(Count: 2, Rarity: 4, PackExtra.Upgrade), new(Count: 1, Rarity: 6),
                .. Enumerable.Range(PackKind.LowestWildCard, 3).Select(rarity => new Packs(Count: 1, rarity, PackExtra.Wild)),
            ],
        });
    }
}
