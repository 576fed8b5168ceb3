using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>A cookie or marble on the island that players can collect.</summary>
public sealed class SILCollectableItem : Component
{
    const float kCollectTime = 0.75f, kBobHeight = 0.12f, kBobTime = 0.9f;

    [Field] Image sprtIcon = null!, mGlow = null!;
    [Field] Node mBurst = null!;
    [Field] List<Sprite> mCookies = [], mMarbles = [];
    [Field] Sound mMapItemCollectClip = null!;

    /// <summary>True until the local player tries to collect the item. False from the start if the item was already collected.</summary>
    bool mCanCollect;

    static GameManager Game => GameManager.GetInstance();

    public MapItem mapItem { get; private set; } = null!;

    /// <summary>Shows the item with a random look, or hides it if it was already collected.</summary>
    public void InitCollider(MapItem item)
    {
        mapItem = item;
        mCanCollect = !item.Collected;
        Node.Active = mCanCollect;
        var looks = item.ItemType == MapItemType.MARBLE ? mMarbles : mCookies;
        sprtIcon.Sprite = looks[App.Random.Next(looks.Count)];
        mGlow.Node.Active = mBurst.Active = false;
        sprtIcon.Node.MoveTo(x: null, sprtIcon.Node.Position.Y + kBobHeight, kBobTime).With(Ease.InOutSine).Loop(times: -1, LoopKind.Back);
    }

    /// <summary>Collects the item if it is in reach and of the kind that the squad collects. If the squad already has enough, only says so.</summary>
    public void CollectSelf(float distance)
    {
        if (!mCanCollect || mapItem.Collected || distance > MatchRules.Of<IslandRules>().Reach.Item) return;
        bool isMarble = mapItem.ItemType == MapItemType.MARBLE;
        string id = isMarble ? SILCollectableManagerScript.kMarbles : SILCollectableManagerScript.kCookies;
        if (Game.GameData.Game?.SquidIslandData.MyTasks.Find(task => task.Id == id) is not { } task) return;
        mCanCollect = false;
        if (task.ItemsCollected >= task.ItemsNeeded)
        {
            string message = isMarble ? QZ_UI_Screen_Strings.COLLECT_ALL_MARBLES_TASK_DONE : QZ_UI_Screen_Strings.COLLECT_ALL_COOKIES_TASK_DONE;
            SRInGameManager.Instance?.InitConsoleMessage(message, showDelay: 0.5f, hideDelay: 4);
            return;
        }
        Game.SFS.CollectItem(mapItem.LocationId);
        SetGlowAnim();
        Game.GetMySRPlayerController()?.ShowStarAnimForMapItem();
        QZ_SoundManager.Instance.PlayAudioClip(mMapItemCollectClip);
        Schedule(Hide, kCollectTime);
    }

    public void SetGlowAnim()
    {
        mGlow.Node.Active = mBurst.Active = true;
        mBurst.Scale = new(0.3f);
        mBurst.ScaleTo(1, 1, kCollectTime);
        sprtIcon.Node.ScaleTo(0, 0, kCollectTime).With(Ease.InBack);
    }

    public void Hide() => Node.Active = false;
}
