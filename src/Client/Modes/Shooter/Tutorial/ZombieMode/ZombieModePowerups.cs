namespace Client;

/// <summary>The power-ups of Zombie Mode that return after a cooldown.</summary>
public enum ZombieModePowerups { Grenade, Health }
