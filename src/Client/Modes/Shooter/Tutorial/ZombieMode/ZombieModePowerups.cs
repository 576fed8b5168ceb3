namespace Client;

/// <summary>What zombie mode hands out again and again.</summary>
public enum ZombieModePowerups { Grenade, Health }
