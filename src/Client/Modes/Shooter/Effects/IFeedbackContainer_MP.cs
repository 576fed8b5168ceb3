namespace Client;

/// <summary>Hands out an effect in the look that tells whose it is.</summary>
public interface IFeedbackContainer_MP
{
    /// <summary>Still inactive; null when all are in use.</summary>
    Node? GetFeedback(bool isEnemy);
}
