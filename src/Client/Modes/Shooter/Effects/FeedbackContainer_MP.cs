namespace Client;

/// <summary>Keeps one effect ready in two looks: harmless for me, and dangerous.</summary>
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
