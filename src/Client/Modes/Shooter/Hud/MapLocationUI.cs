using Maps;

namespace Client;

/// <summary>Shows the name of the part of the map that the player has just entered.</summary>
public sealed class MapLocationUI : Component
{
    const float kCheckInterval = 0.1f, kSlideTime = 0.3f, kStayTime = 2.5f, kHiddenY = 90;
    /// <summary>How much lower the name is in a battle royale, where the countdown to the storm is above it.</summary>
    const float kStormClockHeight = 58;

    [Field] Label locationName = null!;

    MapLayout? mMap;
    float mShownY;
    bool mIsShown;
    string mPlace = "";

    static GameManager Game => GameManager.GetInstance();
    /// <summary>True while messages need the space, or an enemy is in sight.</summary>
    static bool IsSpaceTaken => BannerPopUp.IsBannerTaken || PWConsoleMessageScript.Instance is { IsShowingMessage: true }
        || PumbleWarHUDManager.Instance is { IsShowingMessage: true } || ShowsFoes.IsFoeInSight;

    protected override void OnCreated()
    {
        mShownY = Rect.Position.Y - (Game.IsBRGameMode() ? kStormClockHeight : 0);
        Rect.Position = Rect.Position with { Y = kHiddenY };
    }

    protected override void OnEnabled()
    {
        Game.RaiseEvent += OnGameEvent;
        GameActionManager.MiniMapActions.OnMiniMapStats += OnMiniMapStats;
        Schedule(CheckLocation, kCheckInterval, kCheckInterval);
    }

    protected override void OnDisabled()
    {
        Game.RaiseEvent -= OnGameEvent;
        GameActionManager.MiniMapActions.OnMiniMapStats -= OnMiniMapStats;
        Unschedule(CheckLocation);
    }

    /// <summary>Publishes an event if the player has come to another part of the map. Hides the name early if its space is needed.</summary>
    void CheckLocation()
    {
        mMap ??= Scenes.Find<MapView>()?.Layout;
        if (mIsShown && IsSpaceTaken) Hide();
        if (mMap is null || PWGameManager.Instance?.mainPlayer is not { } me || !me.IsAlive()) return;
        if (me.InputController.Character.Condition == CharacterCondition.Dead) return;
        var at = me.Node.WorldPosition;
        string place = mMap.Areas.FirstOrDefault(area => area.Box.Contains(at))?.Name ?? "";
        if (place == mPlace) return;
        mPlace = place;
        Game.PublishEvent(new MapLocationEvent { Location = place });
    }

    void OnGameEvent(string name, CoreEvent? gameEvent)
    {
        if (gameEvent is not MapLocationEvent location) return;
        Tween.StopAll(Node);
        Unschedule(Hide);
        if (location.Location.Length == 0 || IsSpaceTaken)
        {
            Hide();
            return;
        }
        locationName.Text = ScriptLocalization.Get(location.Location).ToUpperInvariant();
        mIsShown = true;
        Rect.SlideTo(x: null, mShownY, kSlideTime);
        Schedule(Hide, kStayTime);
    }

    /// <summary>Shows or hides the names together with the minimap.</summary>
    void OnMiniMapStats(bool isShown) => Node.Scale = isShown ? Vector2.One : Vector2.Zero;

    void Hide()
    {
        mIsShown = false;
        Rect.SlideTo(x: null, kHiddenY, kSlideTime);
    }
}
