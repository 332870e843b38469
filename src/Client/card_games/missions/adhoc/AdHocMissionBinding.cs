using cardGames.models;
using common;
using Engine;

namespace cardGames.views;

/// <summary>A part of a message's template that shows the held mission of one type.</summary>
[Element]
public abstract class AdHocMissionBinding(Mission.MissionTypes defaultType) : Component
{
    private Mission? bound;

    public Mission.MissionTypes missionType = defaultType;

    /// <summary>The bound mission as the latest answer has it.</summary>
    protected Mission Mission => ModelManager.Instance.Latest(bound ?? throw new InvalidOperationException($"{this} has no mission: call {nameof(Bind)} first."));

    /// <returns>False, with a warning, if no mission of the type is held.</returns>
    protected bool Bind()
    {
        bound = ModelManager.Instance.GetMission(missionType);
        if (bound == null)
            LoggerController.Warning("There is an IMS Ad-Hoc-Mission popup configured while a mission (of the same type) is not configured");
        return bound != null;
    }
}
