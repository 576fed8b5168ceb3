namespace VelMora.Voice;

/// <summary>What a voice token lets its owner do in a channel.</summary>
public enum VLAudioParticipantRole { Role_Attendee, Role_Publisher, Role_Subscriber, Role_Admin = 101 }
