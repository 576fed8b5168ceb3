namespace Client;

/// <summary>When something opens, as a sample record.</summary>
public sealed class TestData
{
    public int unlockXP;
    public int UnlockLevel;
}
