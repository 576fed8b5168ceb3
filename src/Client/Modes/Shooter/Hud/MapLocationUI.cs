using Maps;

namespace Client;

/// <summary>Names the part of the map that I have just come to.</summary>
public sealed class MapLocationUI : Component
{
    const float kLooks = 0.1f, kSlides = 0.3f, kStays = 2.5f, kAway = 90;
    /// <summary>In a royale the storm's clock hangs there.</summary>
    const float kStormClock = 58;

    [Field] Label locationName = null!;

    MapLayout? mMap;
    float mStands;
    bool mIsOut;
    string mPlace = "";

    static GameManager Game => GameManager.GetInstance();
    /// <summary>Big words and what is said in the fight need the place more, and nobody reads names with an enemy before him.</summary>
    static bool IsPlaceTaken => ShoutPopUp.IsLaneTaken || PWConsoleMessageScript.Instance is { IsTalking: true }
        || PumbleWarHUDManager.Instance is { IsTalking: true } || ShowsFoes.IsFoeInSight;

    protected override void OnCreated()
    {
        mStands = Rect.Position.Y - (Game.IsBRGameMode() ? kStormClock : 0);
        Rect.Position = Rect.Position with { Y = kAway };
    }

    protected override void OnEnabled()
    {
        Game.RaiseEvent += OnGameEvent;
        GameActionManager.MiniMapActions.OnMiniMapStats += OnMiniMapStats;
        Schedule(Look, kLooks, kLooks);
    }

    protected override void OnDisabled()
    {
        Game.RaiseEvent -= OnGameEvent;
        GameActionManager.MiniMapActions.OnMiniMapStats -= OnMiniMapStats;
        Unschedule(Look);
    }

    /// <summary>Whoever only watches is nowhere, and who is knocked out reads where he is when he wakes up there.</summary>
    void Look()
    {
        mMap ??= Scenes.Find<MapView>()?.Layout;
        if (mIsOut && IsPlaceTaken) Hide();
        if (mMap is null || PWGameManager.Instance?.mainPlayer is not { } me || !me.IsAlive()) return;
        if (me.InputController.Character.Condition == CharacterCondition.Dead) return;
        var at = me.Node.WorldPosition;
        string place = mMap.Areas.FirstOrDefault(area => area.Box.Contains(at))?.Name ?? "";
        if (place == mPlace) return;
        mPlace = place;
        Game.PublishEvent(new MapLocationEvent { Location = place });
    }

    void OnGameEvent(string name, CoreEvent? told)
    {
        if (told is not MapLocationEvent location) return;
        Tween.StopAll(Node);
        Unschedule(Hide);
        if (location.Location.Length == 0 || IsPlaceTaken)
        {
            Hide();
            return;
        }
        locationName.Text = ScriptLocalization.Get(location.Location).ToUpperInvariant();
        mIsOut = true;
        Rect.SlideTo(null, mStands, kSlides);
        Schedule(Hide, kStays);
    }

    /// <summary>Who folds the small map away wants no names of places either.</summary>
    void OnMiniMapStats(bool isShown) => Node.Scale = isShown ? Vector2.One : Vector2.Zero;

    void Hide()
    {
        mIsOut = false;
        Rect.SlideTo(null, kAway, kSlides);
    }
}
