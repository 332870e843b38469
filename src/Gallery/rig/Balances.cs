using cardGames;
using cardGames.collectibles.controllers;
using cardGames.models;
using cardGames.quests;
using cardGames.quests.models;
using LocalServer;
using rummy.controllers;
using Velmora.Bits.Minigame;

namespace Gallery;

/// <summary>Holds what the lobby shows of a player's belongings against the server.</summary>
public static class Balances
{
    /// <summary>It means something only while no request is on its way. What the player has not reached yet is left out.</summary>
    /// <param name="except">What is left out too, by its name below.</param>
    /// <returns>Null if client and server agree.</returns>
    public static string? DifferenceInBalances(this TestGame game, params string[] except) => game.Do(() =>
    {
        var kept = game.World.Backend.Visit(ModelManager.Instance.GetUser()!.GetID(), visit => Kept(visit, game.World.Backend));
        var differences = Shown().ExceptBy(except, each => each.Key).Where(each => kept.TryGetValue(each.Key, out var value) && value != each.Value)
            .Select(each => $"the lobby shows {each.Key} {each.Value}, but the server has {kept[each.Key]}");
        return string.Join("; ", differences) is { Length: > 0 } text ? text : null;
    });

    private static Dictionary<string, string> Shown()
    {
        var store = ModelManager.Instance;
        var user = store.GetUser()!;
        var now = Engine.Host.Current.Time.Now.UtcDateTime;
        var shown = new Dictionary<string, string>
        {
            ["coins"] = $"{user.GetCoins()}",
            ["level"] = $"{user.GetLevel()}",
            ["experience"] = $"{user.GetXPInLevel()}",
            ["vouchers"] = Describe(store.Vouchers.SelectMany(group => group.Vouchers).Where(voucher => voucher.ExpireTime > now).Select(voucher => (long)voucher.Value)),
        };
        if (CardGamesPopupManager.Instance.Lobby_coins_balance is { } box)
            shown["coins in the box"] = $"{box.Amount}";
        if (CardGamesCollectiblesController.Instance.Basecontroller.albumModel is { } album)
            shown["packs"] = $"{album.numberOfPacks}";
        if (MiniGameModel.Instance is { PlanId: not 0 } supper)
        {
            shown["tickets"] = $"{supper.MainCurrency.balance}";
            shown["gems"] = $"{supper.SecondaryItemCurrency.balance}";
        }
        if (store.GetPiggy() is { IsAsleep: false } piggy)
            shown["piggy"] = $"{piggy.CoinsBalance}";
        var quest = QuestsController.Instance.GetActiveQuest();
        // One that has ended is there only for its prizes.
        if (quest != null && QuestsController.Instance.HasEnded(quest))
            return shown;
        // A quick login fetches neither.
        if (LobbyController.Instance.Lobby_view != null)
            shown["the quest or event"] = $"{quest?.QuestId ?? store.TopicalModel?.TopicalID}";
        if (quest is { State: QuestState.Active })
            shown["quest"] = $"{quest.CurrentStageData.CurrentQuestPoints}";
        return shown;
    }

    private static Dictionary<string, string> Kept(Visit visit, Backend backend)
    {
        var player = visit.Player;
        var owned = player.Belongings;
        var kept = new Dictionary<string, string>
        {
            ["coins"] = $"{player.Coins}",
            ["coins in the box"] = $"{player.Coins}",
            ["level"] = $"{player.Level}",
            ["experience"] = $"{player.Experience}",
            ["vouchers"] = Describe(owned.Vouchers.Where(kept => !(kept.Until <= visit.Now)).SelectMany(kept => Enumerable.Repeat(kept.BuyIn, kept.Count))),
            ["packs"] = $"{owned.Packs.Values.Sum() + owned.WildCards.Count(card => card.Until > visit.Now)}",
            ["tickets"] = $"{owned.Tickets}",
            ["gems"] = $"{owned.Gems}",
            ["piggy"] = $"{player.Of<Piggy>().Coins}",
            ["the quest or event"] = $"{backend.Get<Turns>().Running(visit)?.Number}",
            ["quest"] = $"{backend.Get<Quests>().Running(visit)?.Points}",
        };
        // The lobby finds out within an hour.
        if (owned.WildCards.Exists(card => card.Until <= visit.Now && visit.Now < card.Until.AddHours(1)))
            kept.Remove("packs");
        return kept;
    }

    private static string Describe(IEnumerable<long> vouchers) =>
        string.Join(", ", vouchers.CountBy(value => value).OrderBy(each => each.Key).Select(each => $"{each.Value} × {each.Key}"));
}
