namespace Client;

/// <summary>Provides an effect that shows whether it belongs to an enemy.</summary>
public interface IFeedbackContainer_MP
{
    /// <summary>Returns an effect that is still inactive, or null if all are in use.</summary>
    Node? GetFeedback(bool isEnemy);
}
