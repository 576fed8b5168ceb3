namespace VelMora.Core;

/// <summary>Voice chat settings of a room. Rooms may also use types that only the settings file defines.</summary>
public enum VoiceChatSettingType { None, Off, AlwaysOn, MeetingOnly, MurderMystery, DiscussionsOnly }
