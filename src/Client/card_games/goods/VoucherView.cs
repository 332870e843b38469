using common.models;
using Engine;

namespace cardGames.views;

/// <summary>Shows how many vouchers a group has.</summary>
[Element]
public sealed class VoucherView : Component
{
    public Text m_quantityText = null!;

    public void SetData(VouchersGroup voucher, bool fromLobby) => m_quantityText.Content = $"{voucher.Count}";
}
