namespace Client;

/// <summary>What a pet makes better.</summary>
public enum PetPowerType { PumbleVision, DevilVision, PumbleSpeed, DevilSpeed }
