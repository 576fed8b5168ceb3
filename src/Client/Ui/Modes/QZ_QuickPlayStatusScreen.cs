namespace Client;

/// <summary>The picture of a search for a match: rays before a spiral, which turn by themselves.</summary>
public sealed class QZ_QuickPlayStatusScreen : Component
{
    [Field] public Image mSpiralImage = null!;
    [Field] public Image mRaysImage = null!;
}
