namespace Client;

/// <summary>Provides an effect in two versions: one for what allies have caused, and one for what enemies have caused.</summary>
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
