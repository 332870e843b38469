using cardGames.ims;
using common;
using common.ims.views;
using Engine;
using rummy.comm;
using rummy.models;
using rummy.views;

namespace rummy.ims;

/// <summary>A promotional world that offers tables, each in an "Item_N" with a "Button_N". Terms stay as they were sent; badges follow their data.</summary>
public sealed partial class RummyIMSOTPromoRoomInjector : RummyIMSPromoRoomInjector, ICardGamesOTPromoRoomInjector
{
    private readonly List<RummySitAndGoMatch> m_rummyMatches = [];
    private float m_version = 1;

    protected override void BannerInject()
    {
        m_version = m_loaded_asset.ReadVersion(otherwise: m_version);
        m_rummyMatches.AddRange(RummyCommManager.Instance.GetRummyModelParser().ParseOfferedTables(m_iZone));
        FindVoucherPlaces();
        foreach (var (index, match) in m_rummyMatches.Index())
            FillCard(index, match);
        ShowGameLogos();
        UpdateVouchers();
        ShowAndFollowBadges();
        Parts("DummyCollectibles").ForEach(dummy => dummy.Active = false);
    }

    private List<Node> Parts(string name) => m_loaded_asset.FindDeepChildren(name);

    private void FillCard(int index, RummySitAndGoMatch match)
    {
        var card = m_loaded_asset.Find($"Item_{index + 1}");
        if (m_version < 2)
        {
            TableTerms.ShowCoinsForPoints(card, match);
            Parts("BetAmount").ElementAtOrDefault(index).Write(TableTerms.BuyInOf(match));
            Parts("TargetPoints").ElementAtOrDefault(index).Write(TableTerms.TargetOf(match));
        }
        else if (card != null)
        {
            TableTerms.Show(card, match);
            TableTerms.ShowVariantLogo(Parts("DummyVarient").ElementAtOrDefault(index), match);
        }
        WireButton(m_loaded_asset.Find($"Button_{index + 1}"), index);
    }

    /// <summary>A press that turns into a drag moves the lobby and sits down nowhere.</summary>
    private void WireButton(Node? button, int index)
    {
        MessageClick.OnClick(button, () => Clicked(index));
        Follow(button, StartSwipe);
        button?.Get<PromoRoomGestures>()!.Released = static () => StepSwipe.Instance?.EndSwipe(dont_drag: true);
    }

    private void ShowGameLogos()
    {
        var logo = RummyIMSInjectorFactory.Instance.GameLogosOnVariantTables[MultiAppManager.GetApp() - MultiAppManager.App.Kavrels];
        Parts("GameTypeDummy").ForEach(part => part.Get<Picture>()?.Art = logo);
    }
}
