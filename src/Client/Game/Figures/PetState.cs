namespace Client;

/// <summary>What a pet is doing.</summary>
public enum PetState { None, Spawn, Idle, Walk, Sad, Happy, Bark, HappyLong, BarkLong, SadLong, WalkWithBark }
