namespace Client;

/// <summary>Shows the whole lobby with all players, and follows the player's own figure when it walks far to the side.</summary>
public sealed class LobbyCamera : Component
{
    const float kFollowRate = 3;

    /// <summary>Height of the panels at the top of the screen, in canvas units.</summary>
    const float kPanelHeight = 204;

    /// <summary>Units that a figure needs above its feet, for a tall hat and the name, and below them, for its ring.</summary>
    const float kSpaceAbove = 6, kSpaceBelow = 0.9f;

    /// <summary>Distance from the middle of the lobby, in units, that the player's own figure can walk before the camera follows.</summary>
    [Field] float mWanderRoom = 8;

    /// <summary>Upper and lower edge of the area that is always visible below the panels, in units.</summary>
    [Field] float mTop, mFront;

    const float kDesignAspect = 16f / 9;

    Vector2 mHome;
    Camera mCamera = null!;
    float mSize, mTopNow, mFrontNow;

    protected override void OnCreated()
    {
        mHome = Node.Position;
        mCamera = Node.Get<Camera>()!;
        mSize = mCamera.Size;
        mTopNow = mTop;
        mFrontNow = mFront;
    }

    protected override void OnLateFrame()
    {
        float glide = 1 - MathF.Exp(-kFollowRate * Clock.Delta);
        GlideToArea(glide);

        // The camera's size is half the height that it shows, so the panels are measured in half screens, too.
        float panels = 2 * kPanelHeight / Screen.Size.Y;
        float belowPanels = 2 - panels;
        float middleToPanels = 1 - panels;
        // A narrow window shows a larger area, so that the curtains at its sides hide nobody.
        float usualSize = mSize * MathF.Max(1, kDesignAspect / Screen.Aspect);
        float sizeForAll = (mTopNow - mFrontNow) / belowPanels;
        float size = MathF.Max(usualSize, sizeForAll);
        mCamera.Size = size;
        // Between these heights, the camera shows the whole area.
        float lowest = mTopNow - size * middleToPanels;
        float highest = mFrontNow + size;
        float y = MathF.Max(lowest, MathF.Min(mHome.Y, highest));
        float x = mHome.X + DistanceOutside();
        Node.Position = new(Node.Position.X + (x - Node.Position.X) * glide, y);
    }

    /// <summary>Moves the edges of the visible area a little towards those that all players need.</summary>
    /// <param name="glide">Share of the way that they move in this frame.</param>
    void GlideToArea(float glide)
    {
        float top = mTop;
        float front = mFront;
        foreach (var guest in GameManager.GetInstance().GameObjectData.PlayersDict.Values)
        {
            // Players who run out through the door, as the match begins, needn't stay in view.
            if (!guest.IsAlive() || guest.RunsOut) continue;
            top = MathF.Max(top, guest.Node.WorldPosition.Y + kSpaceAbove);
            front = MathF.Min(front, guest.Node.WorldPosition.Y - kSpaceBelow);
        }
        mTopNow += (top - mTopNow) * glide;
        mFrontNow += (front - mFrontNow) * glide;
    }

    /// <summary>How far the player's own figure has walked out of the area in which the camera doesn't follow; negative to the left.</summary>
    float DistanceOutside()
    {
        if (GameManager.GetInstance().GetMyPlayerController() is not { } me) return 0;
        float figureX = me.Node.WorldPosition.X;
        return figureX - Math.Clamp(figureX, -mWanderRoom, mWanderRoom);
    }
}
