using common;
using Engine;

namespace rummy.views;

/// <summary>Gives each slot to the first feature of its list that has something to show. The features' builders are components on the same node.</summary>
[Element]
public class DynamicLobbyFooterController : Component
{
    private readonly Dictionary<MetaType, ILobbyButtonDataBuilder> metaWithButtonDataBuilderDic = [];

    public List<GenericLobbyButtonView> genericBtns = [];

    /// <summary>One for each of <see cref="genericBtns"/>.</summary>
    public List<MetaListWrapper> listsOfMetaLists = [];

    public sealed class MetaListWrapper
    {
        /// <summary>The highest priority comes first.</summary>
        public List<MetaType> listOfMetas = [];
    }

    /// <summary>Null while the lobby scene is not loaded.</summary>
    public static DynamicLobbyFooterController? Instance => Singles.Find<DynamicLobbyFooterController>();

    public void SetButtonsByPriorityAndAvailability()
    {
        if (BaseAsyncSceneLoader.Instance.CurrentScene != BaseAsyncSceneLoader.ActiveScene.Lobby)
            return;
        for (var slot = 0; slot < genericBtns.Count; slot++)
            Fill(slot, reportsMissingBuilders: true);
    }

    public void UpdateButtonByMetaType(MetaType metaType)
    {
        if (GetButtonIndexByMeta(metaType) is >= 0 and var slot)
            UpdateButtonByIndex(slot);
    }

    public void UpdateButtonByIndex(int index) => Fill(index, reportsMissingBuilders: false);

    /// <summary>Returns the first slot that lists the feature, whatever that slot shows now; -1 if none does.</summary>
    public int GetButtonIndexByMeta(MetaType metaType) => listsOfMetaLists.FindIndex(slot => slot.listOfMetas.Contains(metaType));

    public ILobbyButtonDataBuilder? GetDataBuilder(MetaType metaType) => metaWithButtonDataBuilderDic.GetValueOrDefault(metaType);

    protected virtual void LoadMetaDataBuilderDictionary()
    {
        foreach (var builder in Node.Components.OfType<BasicLobbyButtonDataBuilder>().Where(builder => builder.metaType != MetaType.None))
            metaWithButtonDataBuilderDic[builder.metaType] = builder;
    }

    protected override void OnCreated()
    {
        Singles.Newest(this);
        LoadMetaDataBuilderDictionary();
        // The builders end with this node, so nothing is unsubscribed.
        foreach (var builder in metaWithButtonDataBuilderDic.Values)
        {
            builder.DataUpdateCalled += UpdateButtonByMetaType;
            builder.OnTimerEnded += UpdateButtonByMetaType;
        }
    }

    protected override void OnStarted()
    {
        var settings = LocalDataController.instance;
        settings.AddRemoteSettingsLoadedListener(SetButtonsByPriorityAndAvailability);
        AtEnd(() => settings.RemoveRemoteSettingsLoadedListener(SetButtonsByPriorityAndAvailability));
    }

    /// <summary>A slot that no feature takes keeps what it shows.</summary>
    private void Fill(int slot, bool reportsMissingBuilders)
    {
        foreach (var metaType in listsOfMetaLists[slot].listOfMetas)
        {
            if (GetDataBuilder(metaType) is not { } builder)
            {
                if (reportsMissingBuilders)
                    LoggerController.Write($"{metaType} does not contain builder, check inspector");
                continue;
            }
            if (builder.FillGenericLobbyButtonData(genericBtns[slot]) is { } data)
            {
                genericBtns[slot].SetButtonFromData(data);
                return;
            }
            builder.ClearSelf();
        }
    }
}
