namespace VelMora.Voice;

/// <summary>Role that a voice token grants in a channel.</summary>
public enum VLAudioParticipantRole { Role_Attendee, Role_Publisher, Role_Subscriber, Role_Admin = 101 }
