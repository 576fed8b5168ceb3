using Protocol.Rooms;

namespace Client;

/// <summary>Whom a wall hides from me I don't see; friends only lose their bars.</summary>
public sealed class FogOfWarCoreVision : Component
{
    const float kLooksEvery = 0.1f, kForgets = 0.4f, kFades = 0.15f, kFarthest = 30;

    static readonly Layers sWalls = Layers.Of("World");

    readonly Dictionary<PWPlayerController, float> mSeen = [];
    readonly HashSet<PWPlayerController> mHidden = [];
    bool bScanning = true;
    float mNext;

    static GameManager Game => GameManager.GetInstance();
    static State? Room => Game.GameData.State;

    /// <summary>Who only watches sees everybody.</summary>
    public void ResetAfterMeKill()
    {
        bScanning = false;
        foreach (var other in mHidden.ToArray()) ShowAvatar(other, true);
    }

    protected override void OnFrame()
    {
        if (!bScanning || Clock.Now < mNext || Room.MatchStatus() != Statuses.PW_IN_MINIGAME) return;
        mNext = Clock.Now + kLooksEvery;
        var eye = Node.WorldPosition;
        foreach (var figure in Game.GameObjectData.PWPlayerDict.Values)
        {
            if (figure is not PWPlayerController other || !other.IsAlive() || other.mainPlayer || other.Character is not { Condition: not CharacterCondition.Dead }) continue;
            var way = other.Node.WorldPosition - eye;
            if (way.Length() > kFarthest || Physics.Ray(eye, way, sWalls) is null) mSeen[other] = Clock.Now;
            // a step behind a pillar is not enough to be gone
            bool isSeen = Clock.Now - mSeen.GetValueOrDefault(other, -kForgets) < kForgets;
            if (isSeen == mHidden.Contains(other)) ShowAvatar(other, isSeen);
            // a shield that ends meanwhile must not give him away
            else if (!isSeen && !other.Player.IsInMySquad() && Clock.Now - mSeen.GetValueOrDefault(other) > kForgets + kFades) other.InputController.Avatar.Alpha = 0;
        }
    }

    void ShowAvatar(PWPlayerController other, bool isShow)
    {
        if (isShow) mHidden.Remove(other);
        else mHidden.Add(other);
        other.InputController.IsInFog = !isShow;
        other.InputController.HideWhileHideInGrass(!isShow || other.InputController.IsHiding);
        if (other.Player.IsInMySquad())
        {
            other.InputController.ShowPlayerName(true);
            return;
        }
        other.InputController.Avatar.FadeTo(isShow ? 1 : 0, kFades);
        if (other.InputController.TeamRing is { } ring) ring.FadeTo(isShow ? 1 : 0, kFades);
    }
}
