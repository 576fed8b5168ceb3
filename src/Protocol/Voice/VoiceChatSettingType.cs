namespace VelMora.Core;

/// <summary>Voice chat settings of a room, with the same numbers as <see cref="Protocol.Rooms.VoiceChat"/>, which has one more.</summary>
public enum VoiceChatSettingType { None, Off, AlwaysOn, MeetingOnly, MurderMystery, DiscussionsOnly }
