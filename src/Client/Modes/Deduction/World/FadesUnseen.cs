namespace Client;

/// <summary>Fades a figure out when it leaves the local player's field of view, and in when it comes back.</summary>
public sealed class FadesUnseen : Component
{
    const float kFadeTime = 0.15f;

    FadeGroup mFade = null!;
    bool mHasBegun;

    /// <summary>True if the figure is in the local player's field of view, or is visible everywhere, as ghosts are to each other.</summary>
    bool IsSeen => Node.Layer != MatchPeople.kBehindWalls || GameSceneManager.Instance?.People.Sees(Node.WorldPosition) == true;

    protected override void OnCreated() => mFade = Node.Add<FadeGroup>();

    protected override void OnLateFrame()
    {
        // In the first frame, the figure appears or disappears at once.
        float step = mHasBegun ? Clock.Delta / kFadeTime : 1;
        mHasBegun = true;
        mFade.Alpha = Math.Clamp(mFade.Alpha + (IsSeen ? step : -step), 0, 1);
    }
}
