namespace rummy.models;

public enum GameType { None, Gin, Contract, Tessora }

/// <summary>The rules of a table within its game type.</summary>
public enum Variant
{
    Regular, Oklahoma, GinOnly, Faceless, Go7, Jokers, JokersGinOnly, X_Rounds, GoBig,
    Kalooki51, KalookiClassic, Kalooki30, KalookiClassicJokers4, KalookiClassicJokers6, KalookiClassicJokers8, Kalooki40,
    PhasedRounds, MISSING,
}

public enum SubVariant { Regular, C4P, C4P_2, C4P_3, GinOnly, Turbo, C4PQ }

/// <summary>How a match is won.</summary>
public enum WinType { Points, Rounds, Both }

public enum TableType { SitAndGo, Arena }
