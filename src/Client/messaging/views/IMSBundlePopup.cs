namespace common.ims.views;

/// <summary>A message that needs nothing filled in: its one button runs the zone's action.</summary>
public class IMSBundlePopup : IMSPopup
{
    protected override void InstantiateTemplate()
    {
        base.InstantiateTemplate();
        MessageClick.OnClick(Node.Find("actionBtn"), () => IMSController.Instance.ExecuteAction(Zone));
    }
}
