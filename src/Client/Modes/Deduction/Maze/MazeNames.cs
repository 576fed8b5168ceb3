namespace Client;

/// <summary>Fades out names that cover the face of another player in a maze, but never the local player's own name.</summary>
public sealed class MazeNames : Component
{
    const float kFadeTime = 0.2f;

    /// <summary>Figures whose names are invisible, or are being faded out or in.</summary>
    readonly HashSet<PlayerController> mFaded = [];

    protected override void OnLateFrame()
    {
        mFaded.RemoveWhere(figure => !figure.IsAlive());
        if (!MazeManagerScript.IsInMaze && mFaded.Count == 0) return;
        foreach (var figure in MatchPeople.All)
        {
            if (figure.mainPlayer) continue;
            bool coversFace = MazeManagerScript.IsInMaze && DoesNameCoverFace(figure);
            if (coversFace) mFaded.Add(figure);
            if (mFaded.Contains(figure)) Fade(figure, isFadingOut: coversFace);
        }
    }

    /// <summary>Fades a name by one frame. Forgets the figure when its name is fully visible again.</summary>
    void Fade(PlayerController figure, bool isFadingOut)
    {
        float change = Clock.Delta / kFadeTime;
        float alpha = Math.Clamp(figure.NameLabel.Alpha + (isFadingOut ? -change : change), 0, 1);
        figure.NameLabel.Alpha = alpha;
        if (alpha == 1) mFaded.Remove(figure);
    }

    static bool DoesNameCoverFace(PlayerController figure)
    {
        var name = figure.NameLabel.Bounds;
        // Players who can't be seen have no visible name, and no face that could be covered.
        foreach (var other in MatchPeople.All)
            if (other != figure && other.IsNameVisible && other.FaceBox.Overlaps(name)) return true;
        return false;
    }
}
