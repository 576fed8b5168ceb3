namespace Client;

/// <summary>Where the effects of one kind of patch are kept.</summary>
public sealed class AreaDamageFeedback
{
    public AreaDamageType damageType { get; set; }
    public IFeedbackContainer_MP damageFeedbackContainer { get; set; } = null!;
}
