namespace Client;

/// <summary>What the player is looking at. In a match of a classic room, the player's figure can walk only in eInGameMap.</summary>
public enum PlayerCanvasMode { eNone, eLobby, eInGameMap, eInGameUI, eGameOptionsMenu, InCam_AdminUI_Emergency }
