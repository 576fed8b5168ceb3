namespace Client;

/// <summary>Whoever stands where I see him is seen whole; who steps out of my sight fades.</summary>
public sealed class FadesUnseen : Component
{
    const float kFades = 0.15f;

    FadeGroup mFade = null!;
    bool mHasBegun;

    /// <summary>The others hide on this layer; ghosts see each other everywhere.</summary>
    bool IsSeen => Node.Layer != MatchPeople.kBehindWalls || GameSceneManager.Instance?.People.Sees(Node.WorldPosition) == true;

    protected override void OnCreated() => mFade = Node.Add<FadeGroup>();

    protected override void OnLateFrame()
    {
        float step = mHasBegun ? Clock.Delta / kFades : 1;
        mHasBegun = true;
        mFade.Alpha = Math.Clamp(mFade.Alpha + (IsSeen ? step : -step), 0, 1);
    }
}
