namespace rummy.controllers;

/// <summary>What the scripted lessons know of a table.</summary>
public static partial class TutorialTable
{
    /// <summary>The opponent's moves that a lesson can wait for: a meld, or a lay-off.</summary>
    public enum OpponentStages { None = 0, Drop = 1, Add = 2 }
}
