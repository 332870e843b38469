namespace rummy.rules;

/// <summary>Where the ace stands in a run: before the two, after the king, or either.</summary>
public enum AceRankMeldMode { None, AceLow, AceHigh, AceBoth }
