using common;

namespace rummy.views;

/// <summary>The screen at the end of a match.</summary>
public class EndGameOverlay : OverlayBase;
