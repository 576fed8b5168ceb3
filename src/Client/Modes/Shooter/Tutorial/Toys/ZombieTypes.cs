namespace Client;

/// <summary>The sizes of toys. Larger ones are slower and hit harder.</summary>
public enum ZombieTypes { MinZombie, MidZombie, MaxZombie }
