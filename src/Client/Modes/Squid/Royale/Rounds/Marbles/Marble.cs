using Maps;

namespace Client;

/// <summary>A thrown marble on its way, then where it lies.</summary>
public sealed class Marble : Component
{
    const float kPale = 0.7f, kPales = 1, kVanishes = 0.5f, kFlicker = 0.3f;

    [Field] Image MarbleImage = null!;
    [Field] Node Shadow = null!;
    [Field] Sprite myMarbleSprite = null!, opponentMarbleSprite = null!;
    [Field] Sound MarbleHitSound = null!;

    MapMarble mKind = null!;
    Node mGround = null!;
    double mForce, mAngle;
    float mTime, mLane;
    bool isMoving, isStopped = true;
    Tween? flickerTween;

    public string ThrownByPlayerID { get; private set; } = "";

    /// <param name="lane">So far in front of the middle it comes to lie; below 0 behind it.</param>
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
        mTime = MathF.Min(mTime + Clock.Delta, MapMarble.Rolls);
        var at = mKind.At(mForce, mAngle, mTime);
        if (!isMoving && at.Y <= mKind.Rest + 0.01f)
        {
            isMoving = true;
            QZ_MiniTasks.QZ_SoundManager.Instance.PlayAudioClip(MarbleHitSound);
        }
        MarbleImage.Node.Angle -= (at.X - mGround.ToLocal(Node.WorldPosition).X) / mKind.Radius * 57;
        Place(at);
        isStopped = mTime >= MapMarble.Rolls;
    }

    /// <summary>Its owner's line is failing.</summary>
    public void RedrawConnectionStatus()
    {
        bool isFading = GameManager.GetInstance().GameData.GetPlayerById(ThrownByPlayerID) is { AboutToBeDisconnected: true };
        if (isFading == (flickerTween is { IsPlaying: true })) return;
        flickerTween?.Stop();
        MarbleImage.Alpha = 1;
        flickerTween = isFading ? MarbleImage.FadeTo(kFlicker, kFlicker).Loop(-1, LoopKind.Back) : null;
    }

    /// <summary>Where the room has measured it.</summary>
    public void Stopped(float x)
    {
        isStopped = true;
        Place(new(x, mKind.Rest));
    }

    /// <summary>The newer throw is the one to look at.</summary>
    public void StepBack() => MarbleImage.FadeTo(kPale, kPales);

    /// <summary>Makes room for the next try.</summary>
    public void DestroyMarble()
    {
        Shadow.Active = false;
        Tween.StopAll(MarbleImage.Node);
        MarbleImage.FadeTo(0, kVanishes).OnEnd(() => Node.Destroy());
    }

    /// <summary>All marbles leave the same hand, and come into their lane while they fall.</summary>
    void Place(Vector2 at)
    {
        float fallen = Math.Clamp((mKind.Start.Y - at.Y) / (mKind.Start.Y - mKind.Rest), 0, 1);
        Node.WorldPosition = mGround.ToWorld(at - new Vector2(0, mLane * fallen));
        Shadow.Position = new(0, mKind.Rest - mKind.Radius - at.Y);
    }
}
