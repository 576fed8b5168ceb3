namespace Client;

/// <summary>Fades out names that would cover the face of another player in a maze, where many stand close together at start and finish.</summary>
public sealed class MazeNames : Component
{
    const float kFadeTime = 0.2f;

    readonly HashSet<PlayerController> mFaded = [];

    protected override void OnLateFrame()
    {
        mFaded.RemoveWhere(figure => !figure.IsAlive());
        if (!MazeManagerScript.IsInMaze && mFaded.Count == 0) return;
        foreach (var figure in MatchPeople.All)
        {
            if (figure.mainPlayer) continue;
            bool isOnFace = MazeManagerScript.IsInMaze && IsOnFace(figure);
            if (isOnFace) mFaded.Add(figure);
            if (!mFaded.Contains(figure)) continue;
            float change = Clock.Delta / kFadeTime;
            float alpha = Math.Clamp(figure.NameLabel.Alpha + (isOnFace ? -change : change), 0, 1);
            figure.NameLabel.Alpha = alpha;
            if (alpha == 1) mFaded.Remove(figure);
        }
    }

    static bool IsOnFace(PlayerController figure)
    {
        var name = figure.NameLabel.Bounds;
        foreach (var other in MatchPeople.All)
            if (other != figure && other.IsNameVisible && other.FaceBox.Overlaps(name)) return true;
        return false;
    }
}
