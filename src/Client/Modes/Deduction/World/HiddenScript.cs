using Maps;
using Protocol.Rooms;
using Tarsel.Analytics;

namespace Client;

/// <summary>A hiding place. While somebody is inside, all but the living seekers see eyes in it.</summary>
public sealed class HiddenScript : Component
{
    const float kEyeHeight = 0.35f;

    [Field] ActionableObject mThing = null!;
    [Field] Image mSpineEye = null!;
    [Field] SoundSource audioSource = null!;

    /// <summary>Where the eyes of a player inside are shown.</summary>
    Vector2 trEntryLocation;

    public int iHiddenId { get; private set; }
    public ActionableObject Thing => mThing;
    public bool isEmptyPlace => sOccupiedByPlayerId.Length == 0;
    public string sOccupiedByPlayerId { get; private set; } = "";

    /// <summary>Seconds for which somebody is still searching the place.</summary>
    public float fSearchingCoolDownTime { get; private set; }

    public Vector2 trExitLocation { get; private set; }

    /// <summary>Position of a player who hides here.</summary>
    public Vector2 Inside => trEntryLocation - new Vector2(0, kEyeHeight);

    static GameManager Game => GameManager.GetInstance();
    static HiddenManager Manager => HiddenManager.Instance!;

    /// <summary>Sets up the hiding place from the map's data.</summary>
    internal void SetUp(MapHide place)
    {
        iHiddenId = place.Id;
        mThing.SetUp(this, place);
        trExitLocation = place.Exit;
        trEntryLocation = place.Eyes;
        mSpineEye.Node.Position = place.Eyes;
        audioSource.Node.Position = place.At;
        ShowEyes();
    }

    protected override void OnFrame() => fSearchingCoolDownTime = MathF.Max(0, fSearchingCoolDownTime - Clock.Delta);

    /// <summary>Asks the room to let the local player in or out.</summary>
    public void moveOnComplete() => Game.SFS.RelayAnimation(new()
    {
        Type = isEmptyPlace ? AnimationType.HIDDEN_IN : AnimationType.HIDDEN_OUT,
        PlayerId = Game.GameData.MyId ?? new(""),
        VentId = iHiddenId,
        VentArrowId = -1, // Only vents have arrows.
    });

    public void GoInSideHidden(PlayerController? figure, Player player)
    {
        sOccupiedByPlayerId = player.Id;
        ShowEyes();
        if (player.IsMe) Manager.OnMyPlaceChanged(this);
        if (figure is null) return;
        PlayAudioClip(Manager.mHiddenInClip);
        figure.HideAt(Inside);
    }

    public void OutSideHidden(PlayerController? figure, Player player)
    {
        ResetHidden(player);
        if (player.IsMe) Manager.OnMyPlaceChanged(place: null);
        if (figure is null) return;
        PlayAudioClip(Manager.mHiddenOutClip);
        figure.ComeOutAt(trExitLocation);
    }

    /// <summary>Frees the place if the player is inside.</summary>
    public void ResetHidden(Player player)
    {
        if (sOccupiedByPlayerId != player.Id) return;
        sOccupiedByPlayerId = "";
        ShowEyes();
    }

    /// <summary>Marks the place as taken, without an animation.</summary>
    public void MarkOccupied(Player player)
    {
        sOccupiedByPlayerId = player.Id;
        ShowEyes();
    }

    public void Search()
    {
        fSearchingCoolDownTime = (float)MatchRules.Of<HideRules>().Search.Seconds;
        PlayAudioClip(Manager.mHiddenSearchClip);
        mThing.Shake();
    }

    /// <summary>Catches the player inside, unless a pet shields them. Returns whether somebody was caught.</summary>
    public bool SearchAndKillPlayer()
    {
        if (Game.GameData.GetPlayerById(sOccupiedByPlayerId) is not { } found) return false;
        if (Game.GetClassicFigure(found.Id) is PlayerController { hasPetPowerActive: true })
        {
            ButtonManager.ShowShieldMessage(found);
            return false;
        }
        Game.SFS.KillPlayer(found);
        QZGameAnalyticsDataHandler.Instance.KillsMadeWhenBeingImposter++;
        QZGameAnalyticsDataHandler.Instance.IncrementKillsAtHiddenSpots();
        return true;
    }

    public void PlayAudioClip(Sound clip)
    {
        audioSource.Clip = clip;
        audioSource.Loop = false;
        audioSource.Play();
    }

    void ShowEyes() => mSpineEye.Node.Active = !isEmptyPlace && Game.GameData.GetMyPlayer() is not { IsDevil: true, IsAlive: true, IsSpectator: false };
}
