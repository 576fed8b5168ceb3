namespace Client;

/// <summary>The sizes of toys; the bigger, the slower and the harder they hit.</summary>
public enum ZombieTypes { MinZombie, MidZombie, MaxZombie }
