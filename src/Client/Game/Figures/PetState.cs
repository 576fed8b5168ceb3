namespace Client;

/// <summary>What a pet does just now.</summary>
public enum PetState { None, Spawn, Idle, Walk, Sad, Happy, Bark, HappyLong, BarkLong, SadLong, WalkWithBark }
