namespace Client;

/// <summary>Sample record with the points and the level at which something is unlocked.</summary>
public sealed class TestData
{
    public int unlockXP;
    public int UnlockLevel;
}
