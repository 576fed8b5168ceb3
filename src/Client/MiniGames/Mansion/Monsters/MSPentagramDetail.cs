namespace QZ_MiniTasks;

/// <summary>The pentagram of one place.</summary>
public sealed class MSPentagramDetail
{
    public List<MSIndividualCircle> mTappableCircles = [];
    public FadeGroup mCanvasGroup = null!;
    public Node mBloodDripAnim = null!;
}
