using cardGames.models;
using common.ims.views;
using Engine;

namespace cardGames.ims;

public abstract class CardGamesIMSInjectorFactory : IMSInjectorFactory
{
    public const string IMS_BUY_PAGE_PO_TEMPLATE = "PO";
    public const string IMS_TABLE_PO_TEMPLATE = "TPO";
    public const string IMS_TABLE_BONUS_TEMPLATE = "TBO";
    public const string IMS_TABLE_NONE_TEMPLATE = "TNO";
    public const string IMS_QUEST_BANNER_TEMPLATE = "BQU";
    public const string IMS_HIGH_PRIZE_CONTEST_TEMPLATE = "BCO";

    public static new CardGamesIMSInjectorFactory Instance => Singles.Get<CardGamesIMSInjectorFactory>();

    /// <summary>The art of each variant's logo, by the variant's name followed by that of the sub-variant.</summary>
    public abstract IReadOnlyDictionary<string, string> DictLogos { get; }

    /// <summary>The hat over one, two or three tables of a contest; null for other numbers. It is the same sign for all three.</summary>
    public Template? ContestHat(int tables) => tables is >= 1 and <= 3 ? Engine.Host.Current.Templates.Find("ContestHat") : null;

    public override IMSBannerInjector CreateByTemplate(string? templateName) => templateName switch
    {
        IMS_QUEST_BANNER_TEMPLATE => new CardGamesIMSQuestBannerInjector(),
        IMS_BUY_PAGE_PO_TEMPLATE => new IMSBannerInBuyPageInjector(),
        IMS_TABLE_PO_TEMPLATE => new IMSTablePOInjector(),
        IMS_TABLE_BONUS_TEMPLATE => new IMSTableBonusInjector(),
        IMS_TABLE_NONE_TEMPLATE => new IMSNoneBannerInjector(),
        IMS_HIGH_PRIZE_CONTEST_TEMPLATE => new IMSBestPrizeContestInjector(),
        IMS_BEST_CASHIER_OFFER_TEMPLATE => new IMSBestCashierOfferInjector { Cashier = ModelManager.Instance.GetCashier() },
        _ => base.CreateByTemplate(templateName),
    };
}
