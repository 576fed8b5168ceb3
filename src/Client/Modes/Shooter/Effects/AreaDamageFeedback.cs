namespace Client;

/// <summary>The container that provides the effects for one kind of area damage.</summary>
public sealed class AreaDamageFeedback
{
    public AreaDamageType damageType { get; set; }
    public IFeedbackContainer_MP damageFeedbackContainer { get; set; } = null!;
}
