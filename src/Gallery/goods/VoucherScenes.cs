/*
 * Shows voucher badges side by side, and the popups for active boosters. The badge scene fills a
 * group of vouchers for each template and hands it to the opened view; the booster scene only
 * calls the popup manager.
 */
using cardGames;
using cardGames.views;
using common;
using common.controllers;
using common.models;
using Engine;

namespace Gallery.goods;

public sealed class VoucherBadgesScene : GalleryScene
{
    public override void Build(Stage stage)
    {
        var looks = VoucherController.Instance;
        Show(looks.VoucherViewWithoutTimer, x: -480, count: 3, value: 2_500, TimeSpan.FromDays(2.5));
        Show(looks.VoucherViewWithTimer, x: -160, count: 3, value: 2_500, TimeSpan.FromDays(2.5));
        Show(looks.SmallVoucherViewWithoutTimer, x: 160, count: 12, value: 150_000, TimeSpan.FromHours(4));
        Show(looks.SmallVoucherViewWithTimer, x: 480, count: 2, value: 500, TimeSpan.FromHours(4));

        void Show(Template look, float x, int count, int value, TimeSpan lifetime)
        {
            var group = new VouchersGroup();
            // The vouchers of a group share value and expiry and differ only in their id, which
            // runs from 0 to count - 1. The expiry is counted from the host's clock, not the
            // system's.
            for (var i = 0; i < count; i++)
                group.AddVoucher(new($"{i}", stage.Host.Time.Now.UtcDateTime + lifetime, value));
            var view = look.Open<VoucherView>(stage.Root);
            view.Node.Position = new(x, 0);
            view.SetData(group, fromLobby: false);
        }
    }
}

public sealed class ActiveBoostersPopupScene : GalleryScene
{
    public override void Build(Stage stage)
    {
        CardGamesPopupManager.Instance.ShowActiveBoostersPopup(AddMode.ShowAndRemove, close_delegate: null);
        // Unlike the first popup, this one is opened with ShowAndKeep.
        stage.Step("Info", () => CardGamesPopupManager.Instance.ShowActiveBoostersInfoPopup(AddMode.ShowAndKeep, close_delegate: null));
    }
}
