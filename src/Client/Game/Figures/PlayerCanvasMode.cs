namespace Client;

/// <summary>What the player is looking at. In a match, their figure only walks while that is the map.</summary>
public enum PlayerCanvasMode { eNone, eLobby, eInGameMap, eInGameUI, eGameOptionsMenu, InCam_AdminUI_Emergency }
