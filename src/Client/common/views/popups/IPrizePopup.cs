namespace common;

/// <summary>A popup that hands over what the player has won or bought, so nothing but himself and a login may take it away.</summary>
public interface IPrizePopup;
