namespace QZ_MiniTasks;

/// <summary>The parts of a pentagram.</summary>
public sealed class MSPentagramDetail
{
    public List<MSIndividualCircle> mTappableCircles = [];
    public FadeGroup mCanvasGroup = null!;
    public Node mBloodDripAnim = null!;
}
