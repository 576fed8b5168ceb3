namespace VelMora.Core;

/// <summary>How a room handles voices. A room may also name a kind that only the settings file knows.</summary>
public enum VoiceChatSettingType { None, Off, AlwaysOn, MeetingOnly, MurderMystery, DiscussionsOnly }
