namespace QZ_MiniTasks;

/// <summary>The pentagram at one of the two locations.</summary>
public sealed class MSPentagramDetail
{
    public List<MSIndividualCircle> mTappableCircles = [];
    public FadeGroup mCanvasGroup = null!;
    public Node mBloodDripAnim = null!;
}
