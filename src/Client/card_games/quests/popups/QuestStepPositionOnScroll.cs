using Engine;

namespace cardGames.views.popups;

/// <summary>For a quest's layout that scrolls. Its scroll bar has one with the arrows and all stages, and each stage has one with its own place.</summary>
[Element]
public sealed class QuestStepPositionOnScroll : Component
{
    /// <summary>How far a click on an arrow moves the scroll bar.</summary>
    public const float ArrowStep = .1f;

    /// <summary>The position of the scroll bar, from 0 to 1, that brings the stage to the middle.</summary>
    public float stepPostion;

    public Node? LeftArrow;
    public Node? RightArrow;

    /// <summary>The popup first shows the last stage, and then goes to the current one.</summary>
    public bool shouldStartAtTheEnd;

    public List<QuestStepPositionOnScroll> QuestSteps = [];
}
