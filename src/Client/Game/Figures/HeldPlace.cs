namespace Client;

/// <summary>Notices that the room holds me where I was: then it did not believe my last steps. A line that falters says nothing of them.</summary>
sealed class HeldPlace
{
    const float kHeldSeconds = 0.7f, kApart = 0.6f;

    Vector2? mLastSaid;
    float mHeldFor;

    /// <summary>The room has said anew where I am.</summary>
    /// <param name="passed">Seconds since I last asked.</param>
    /// <returns>Where I must go back to; null while it may still follow me.</returns>
    public Vector2? Hear(Vector2 said, Vector2 mine, float passed)
    {
        mHeldFor = said == mLastSaid && Vector2.Distance(said, mine) > kApart ? mHeldFor + passed : 0;
        mLastSaid = said;
        if (mHeldFor < kHeldSeconds) return null;
        mHeldFor = 0;
        return said;
    }

    public void Forget() => mHeldFor = 0;
}
