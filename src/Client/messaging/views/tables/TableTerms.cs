using cardGames.ims;
using common;
using common.ims.views;
using common.utils;
using Engine;
using rummy.models;

namespace rummy.views;

/// <summary>Writes a table's terms into the parts of a downloaded template. A part that the template lacks is skipped.</summary>
public static class TableTerms
{
    public static string BuyInOf(RummySitAndGoMatch match) => FormatUtils.FormatBuyInWithCoinSprite(match.Buy_in);

    public static string TargetOf(RummySitAndGoMatch match) => match.WinType == WinType.Rounds ? $"{match.NumOfRounds} Rd" : $"{match.Target} Pt";

    /// <summary>For an item of layout 2.</summary>
    public static void Show(Node item, RummySitAndGoMatch match)
    {
        ShowTarget(item.Find("Target_Points"), match);
        item.FindDeepChildren("BetAmount").ForEach(part => part.Write(BuyInOf(match)));
        if (!match.IsKavrelsMatch)
            ShowCoinsForPoints(item, match);
    }

    public static void ShowCoinsForPoints(Node? item, RummySitAndGoMatch match)
    {
        item?.Find("C4P")?.Active = match.Coins4PointsFactor != 0;
        if (match.Coins4PointsFactor != 0)
            item?.Find("C4PFactor").Write(FormatUtils.FormatBuyInWithCoinSprite(match.Coins4PointsFactor));
    }

    /// <summary>A variant without a logo leaves the template's picture.</summary>
    public static void ShowVariantLogo(Node? part, RummySitAndGoMatch match)
    {
        if (part?.Get<Picture>() is not { } picture || !CardGamesIMSInjectorFactory.Instance.DictLogos.TryGetValue($"{match.Variant}{match.SubVariant}", out var logo))
            return;
        picture.Art = logo;
        picture.SetNativeSize();
    }

    /// <param name="panels">Has four children: a plain target, a target with a multiplier, and the same two for a fast match.</param>
    private static void ShowTarget(Node? panels, RummySitAndGoMatch match)
    {
        var isFast = match.SubVariant == SubVariant.Turbo || match.Target == 1;
        var chosen = panels?.Children.ElementAtOrDefault((isFast ? 2 : 0) + (match.IsKavrelsMatch ? 1 : 0));
        panels?.Children.Each(panel => panel.Active = panel == chosen);
        var texts = chosen?.AllBelow<Text>().ToList() ?? [];
        if (!isFast)
            texts.FirstOrDefault()?.Content = TargetOf(match);
        if (match.IsKavrelsMatch)
            texts.ElementAtOrDefault(1)?.Content = $"{match.MaxMultiplier}x";
    }
}
