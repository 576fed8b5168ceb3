using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>A cookie or a marble that lies on the island until somebody takes it.</summary>
public sealed class SILCollectableItem : Component
{
    const float kTaken = 0.75f, kBobs = 0.12f, kBeat = 0.9f;

    [Field] Image sprtIcon = null!, mGlow = null!;
    [Field] Node mBurst = null!;
    [Field] List<Sprite> mCookies = [], mMarbles = [];
    [Field] Sound mMapItemCollectClip = null!;

    /// <summary>Nobody has tried to pick it up.</summary>
    bool mIsOpen;

    static GameManager Game => GameManager.GetInstance();

    public MapItem mapItem { get; private set; } = null!;

    public void InitCollider(MapItem item)
    {
        mapItem = item;
        mIsOpen = !item.Collected;
        Node.Active = mIsOpen;
        var looks = item.ItemType == MapItemType.MARBLE ? mMarbles : mCookies;
        sprtIcon.Sprite = looks[App.Random.Next(looks.Count)];
        mGlow.Node.Active = mBurst.Active = false;
        sprtIcon.Node.MoveTo(null, sprtIcon.Node.Position.Y + kBobs, kBeat).With(Ease.InOutSine).Loop(-1, LoopKind.Back);
    }

    /// <summary>I stand beside it.</summary>
    public void CollectSelf(float distance)
    {
        if (!mIsOpen || mapItem.Collected || distance > MatchRules.Of<IslandRules>().Reach.Item) return;
        string id = mapItem.ItemType == MapItemType.MARBLE ? SILCollectableManagerScript.kMarbles : SILCollectableManagerScript.kCookies;
        if (Game.GameData.Game?.SquidIslandData.MyTasks.Find(task => task.Id == id) is not { } task) return;
        mIsOpen = false;
        if (task.ItemsCollected >= task.ItemsNeeded)
        {
            SRInGameManager.Instance?.InitConsoleMessage(mapItem.ItemType == MapItemType.MARBLE
                ? QZ_UI_Screen_Strings.COLLECT_ALL_MARBLES_TASK_DONE : QZ_UI_Screen_Strings.COLLECT_ALL_COOKIES_TASK_DONE, 0.5f, 4);
            return;
        }
        Game.SFS.CollectItem(mapItem.LocationId);
        SetGlowAnim();
        Game.GetMySRPlayerController()?.ShowStarAnimForMapItem();
        QZ_SoundManager.Instance.PlayAudioClip(mMapItemCollectClip);
        Schedule(Hide, kTaken);
    }

    public void SetGlowAnim()
    {
        mGlow.Node.Active = mBurst.Active = true;
        mBurst.Scale = new(0.3f);
        mBurst.ScaleTo(1, 1, kTaken);
        sprtIcon.Node.ScaleTo(0, 0, kTaken).With(Ease.InBack);
    }

    public void Hide() => Node.Active = false;
}
