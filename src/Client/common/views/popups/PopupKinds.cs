namespace common;

// Features mark their popups with these, so that others know them without knowing the feature.

/// <summary>The shop as a popup.</summary>
public interface ICashierPopup;

/// <summary>Opens a new deck of cards; other popups leave it the stage.</summary>
public interface INewDeckPopup;
