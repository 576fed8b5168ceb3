namespace Client;

/// <summary>The part of the screen that the player looks at; in menus his character stands still.</summary>
public enum PlayerCanvasMode { eNone, eLobby, eInGameMap, eInGameUI, eGameOptionsMenu, InCam_AdminUI_Emergency }
