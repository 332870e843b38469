using common;

namespace rummy.controllers;

/// <summary>The script of a lesson, and how far it has been played.</summary>
public sealed class TutorialTable
{
    /// <summary>The phase of a step: what it waits for.</summary>
    public enum TableStates
    {
        Initial = 0,
        PickUp = 1,
        Draw = 2,
        Discard = 3,
        Sort = 4,
        PassKnock = 5,
        Delay = 6,
        Select = 7,
        AddMeld = 8,
        WaitForAnimation = 9,
        Switch = 10,
        WaitForOpponent = 11,
        WaitForTurnState = 12,
        DrawOrPickup = 13,
        AddCard = 14,
    }

    /// <summary>The opponent's moves that a lesson can wait for: a meld, or a lay-off.</summary>
    public enum OpponentStages { None = 0, Drop = 1, Add = 2 }

    private readonly List<TutorialStep> tutorialSteps;

    public TutorialTable(List<TutorialStep> tutorialSteps)
    {
        this.tutorialSteps = tutorialSteps;
        SetSteps();
    }

    /// <summary>The phase of the step that was loaded last. An extra sort step doesn't change it.</summary>
    public TableStates currentState { get; private set; }

    public int NextStep { get; private set; }

    public int GetCurrentStep => NextStep - 1;

    /// <summary>The index of the last sort step; 0 if the script has none.</summary>
    public int SortStep { get; private set; }

    public int NumOfSteps => tutorialSteps.Count;

    public bool HasStep(int index) => index >= 0 && index < NumOfSteps;

    public TutorialStep GetStep(int stepIndex, bool alsoSetState = false)
    {
        if (!HasStep(stepIndex))
            throw new InvalidOperationException($"bad step index ({stepIndex}) to retreive tutorial step.");
        if (alsoSetState)
            currentState = tutorialSteps[stepIndex].tutorialPhase;
        return tutorialSteps[stepIndex];
    }

    /// <summary>Returns the step that would be loaded next; null at the end.</summary>
    public TutorialStep? GetNextStep() => tutorialSteps.ElementAtOrDefault(NextStep);

    /// <returns>Null at the end.</returns>
    public TutorialStep? LoadNextStep() => HasStep(NextStep) ? GetStep(NextStep++, alsoSetState: true) : null;

    public void SetNextStep(int step)
    {
        if (HasStep(step))
            NextStep = step;
    }

    public void AddActionToStep(int stepNum, Action action)
    {
        if (HasStep(stepNum))
            tutorialSteps[stepNum].OnStepEnter += action;
        else
            LoggerController.Error($"there is no {stepNum} in the tutorial");
    }

    public void AddActionToLastStep(Action action) => AddActionToStep(NumOfSteps - 1, action);

    private void SetSteps()
    {
        foreach (var (index, step) in tutorialSteps.Index())
        {
            if (step.stepId == TutorialStep.NoHint)
                step.stepId = index;
            if (step.tutorialPhase == TableStates.Sort)
                SortStep = index;
        }
    }
}
