namespace Protocol.Rooms;

/// <summary>How an option is edited: on or off, in steps, or as one of several named values.</summary>
public enum GameSettingValueUpdateType { eToggle, eRange, eDropDown }
