using cardGames.models;
using cardGames.quests;
using common.ims.views;
using Engine;

namespace cardGames.views.popups;

/// <summary>The quest's screen with tables to play. A component of its own fills the tables into the same content.</summary>
public class IMSQuestOpenTablePopup : QuestPopup
{
    private Func<IMSOpenTablePopup>? addTables;

    /// <summary>Names the class that fills the tables.</summary>
    public void SetData<TTables>() where TTables : IMSOpenTablePopup, new() => addTables = () => Node.Add<TTables>();

    protected override void InstantiateTemplate()
    {
        base.InstantiateTemplate();
        if (QuestsController.Instance.GetActiveQuest()?.QuestDynamicTableGraphicLink is { Length: > 0 } ground)
            Zone.QuestTableGraphic = ground;
        addTables?.Invoke().SetData(Zone, ModelManager.Instance.GetUser(), forQuestOpenTable: true);
    }
}
