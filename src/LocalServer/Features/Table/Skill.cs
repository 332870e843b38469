namespace LocalServer;

/// <summary>How well the computer plays. It stands for the people whom one would meet at that table.</summary>
public enum Skill
{
    /// <summary>Plays as a careful person would.</summary>
    Careful,

    /// <summary>Throws many a card without thinking, and ends a round as soon as he can.</summary>
    Beginner,

    /// <summary>Careful too, but holds back for the greatest win.</summary>
    Patient,
}
