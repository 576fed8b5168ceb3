namespace Client;

/// <summary>The sizes of toys.</summary>
public enum ZombieTypes { MinZombie, MidZombie, MaxZombie }
