namespace VelMora.Voice;

/// <summary>Role in a channel for which a voice token is requested. The server ignores it.</summary>
public enum VLAudioParticipantRole { Role_Attendee, Role_Publisher, Role_Subscriber, Role_Admin = 101 }
