namespace Client;

/// <summary>The animation for the search for a match: a spiral in front of rays. Both rotate by themselves.</summary>
public sealed class QZ_QuickPlayStatusScreen : Component
{
    [Field] public Image mSpiralImage = null!;
    [Field] public Image mRaysImage = null!;
}
