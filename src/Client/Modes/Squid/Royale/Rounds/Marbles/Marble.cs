using Maps;

namespace Client;

/// <summary>A thrown marble, which rolls and comes to rest where the room says.</summary>
public sealed class Marble : Component
{
    const float kOldAlpha = 0.7f, kOldFadeTime = 1, kFadeOutTime = 0.5f, kFlickerAlpha = 0.3f, kFlickerTime = 0.3f, kDegreesPerRadian = 57;

    [Field] Image MarbleImage = null!;
    [Field] Node Shadow = null!;
    [Field] Sprite myMarbleSprite = null!, opponentMarbleSprite = null!;
    [Field] Sound MarbleHitSound = null!;

    MapMarble mKind = null!;
    Node mGround = null!;
    double mForce, mAngle;
    float mTime, mLane;

    /// <summary>True once the marble has touched the ground.</summary>
    bool isMoving;
    bool isStopped = true;
    Tween? flickerTween;

    public string ThrownByPlayerID { get; private set; } = "";

    /// <param name="lane">Distance by which the marble comes to rest in front of the ground's middle line; negative if it is behind the line.</param>
    public void Throw(MapMarble kind, Node ground, string playerId, bool isMe, double force, double angle, float lane)
    {
        mLane = lane;
        mKind = kind;
        mGround = ground;
        ThrownByPlayerID = playerId;
        mForce = force;
        mAngle = angle;
        MarbleImage.Sprite = isMe ? myMarbleSprite : opponentMarbleSprite;
        isStopped = false;
        Place(mKind.Start);
    }

    protected override void OnFrame()
    {
        if (isStopped) return;
        mTime = MathF.Min(mTime + Clock.Delta, MapMarble.RollSeconds);
        var at = mKind.At(mForce, mAngle, mTime);
        if (!isMoving && at.Y <= mKind.Rest + 0.01f)
        {
            isMoving = true;
            QZ_MiniTasks.QZ_SoundManager.Instance.PlayAudioClip(MarbleHitSound);
        }
        float rolled = at.X - mGround.ToLocal(Node.WorldPosition).X;
        MarbleImage.Node.Angle -= rolled / mKind.Radius * kDegreesPerRadian;
        Place(at);
        isStopped = mTime >= MapMarble.RollSeconds;
    }

    /// <summary>Lets the marble flicker while its owner's connection is failing.</summary>
    public void RedrawConnectionStatus()
    {
        bool mustFlicker = GameManager.GetInstance().GameData.GetPlayerById(ThrownByPlayerID) is { AboutToBeDisconnected: true };
        bool isFlickering = flickerTween is { IsPlaying: true };
        if (isFlickering == mustFlicker) return;
        flickerTween?.Stop();
        MarbleImage.Alpha = 1;
        flickerTween = mustFlicker ? MarbleImage.FadeTo(kFlickerAlpha, kFlickerTime).Loop(times: -1, LoopKind.Back) : null;
    }

    /// <summary>Stops the marble at the position that the room has sent.</summary>
    public void Stopped(float x)
    {
        isStopped = true;
        Place(new(x, mKind.Rest));
    }

    /// <summary>Makes the marble paler. Called on the first marble of a round when the second one has come to rest.</summary>
    public void FadeOld() => MarbleImage.FadeTo(kOldAlpha, kOldFadeTime);

    /// <summary>Fades the marble out and removes it.</summary>
    public void DestroyMarble()
    {
        Shadow.Active = false;
        Tween.StopAll(MarbleImage.Node);
        MarbleImage.FadeTo(0, kFadeOutTime).OnEnd(() => Node.Destroy());
    }

    /// <summary>Moves the marble and its shadow. All marbles start from the same position, and move into their lanes while they fall.</summary>
    void Place(Vector2 at)
    {
        float fallen = Math.Clamp((mKind.Start.Y - at.Y) / (mKind.Start.Y - mKind.Rest), 0, 1);
        Node.WorldPosition = mGround.ToWorld(at - new Vector2(0, mLane * fallen));
        float groundHeight = mKind.Rest - mKind.Radius;
        Shadow.Position = new(0, groundHeight - at.Y);
    }
}
