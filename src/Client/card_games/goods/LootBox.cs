using common.ims.model;

namespace common.models;

public sealed class LootBox
{
    public LootBox() { }

    public LootBox(int chestAssetId, string bundleAddr, IMSGoodsList possibleRewards, int id)
    {
        ChestAssetId = chestAssetId;
        BundleAddr = bundleAddr;
        PossibleRewards = possibleRewards;
        ID = id;
    }

    public int ID { get; set; }

    /// <summary>Where the content host keeps the chest itself.</summary>
    public string BundleAddr { get; set; } = "";

    public IMSGoodsList? PossibleRewards { get; set; }

    /// <summary>Where the content host keeps the chest's picture.</summary>
    public string BoxImageAddr { get; set; } = "";

    public int ChestAssetId { get; set; }
}
