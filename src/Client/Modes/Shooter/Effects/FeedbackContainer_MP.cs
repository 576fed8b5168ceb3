namespace Client;

/// <summary>Provides one effect in two versions: one for allies, and a dangerous one for enemies.</summary>
public sealed class FeedbackContainer_MP : Component, IFeedbackContainer_MP
{
    [Field] Pool mAlly = null!;
    [Field] Pool mEnemy = null!;

    public Node? GetFeedback(bool isEnemy) => GetFeedbackFromPooler(isEnemy ? mEnemy : mAlly);

    static Node? GetFeedbackFromPooler(Pool pool)
    {
        var effect = pool.Take();
        if (effect is null) Log.Once($"{pool.Node.Name} has no effect left");
        return effect;
    }
}
