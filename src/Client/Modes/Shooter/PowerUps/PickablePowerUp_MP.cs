using Client;
using Protocol.Rooms;

namespace PowerUpSlotSystem;

/// <summary>A gift on the map: whoever of mine touches it asks the room for it.</summary>
public class PickablePowerUp_MP : PickableItem
{
    const float kAsksAgain = 0.6f, kHeard = 11;

    [Field] Image mPicture = null!;
    [Field] Feedbacks? mTaken;

    static PWGameManager? sAnnouncedIn;

    float mNextAsk;

    public string powerUpId { get; private set; } = "";
    public string powerUpType { get; private set; } = "";

    protected static GameManager Game => GameManager.GetInstance();
    protected static State? Room => Game.GameData.State;

    /// <summary>Shows what the room says lies here now.</summary>
    public virtual void Initialise(string id)
    {
        powerUpId = id;
        string before = powerUpType;
        powerUpType = Room.PowerUpType(id);
        if (powerUpType.Length == 0)
        {
            if (before.Length > 0 && mTaken.IsAlive()) mTaken.Play(Node.WorldPosition);
            Reset();
            return;
        }
        SetVisuals(powerUpType);
        if (powerUpType is (Powerup.MUSHROOM or Powerup.EXTRA_LIFE) && !Room.MyPlayer().IsSpectator())
            IngameOnboardingManager.GetInstance().ShowMsg(INGAME_PROMT_MSG.FIRST_MYSTERY, 0.5f);
        Model!.Active = true;
        if (before.Length > 0) return;
        if (Room.IsMatchRunning() && Camera.Main is { } camera && Vector2.Distance(camera.Node.WorldPosition, Node.WorldPosition) < kHeard)
            QZ_MiniTasks.QZ_SoundManager.Instance.PlayAudioClip("Power_Appears");
        if (powerUpType is (Powerup.MUSHROOM or Powerup.EXTRA_LIFE) && !Game.IsBRGameMode()) ShowMysteryPowerUpMsg();
        Model.Scale = Vector2.Zero;
        Model.ScaleTo(1, 1, 0.35f).With(Ease.OutBack);
    }

    /// <summary>Once a match.</summary>
    static void ShowMysteryPowerUpMsg()
    {
        if (sAnnouncedIn == PWGameManager.Instance) return;
        sAnnouncedIn = PWGameManager.Instance;
        var data = new PopUp.Data(1);
        data.Add("msg", QZ_UI_Screen_Strings.MYSTERY_POWER_INBOUND);
        UIManager.Instance.QueuePush(ScreenId.SpecialMsgPopUpScreenID, data);
    }

    public void Activate()
    {
        Pickable = powerUpType.Length > 0;
        if (Pickable) EnablePicker();
    }

    public void Reset()
    {
        Pickable = false;
        DisablePicker();
        Model!.Active = false;
    }

    public void SetVisuals(string type)
    {
        var (picture, name) = type switch
        {
            Powerup.HEALTH => ("gift_health", "Health"),
            Powerup.SHIELD => ("gift_shield", "Shield"),
            Powerup.SPEED => ("gift_speed", "Speed"),
            Powerup.AMMO => ("gift_ammo", "Ammo"),
            Powerup.GRENADE => ("gift_grenade", "Grenade"),
            _ => ("gift_mystery", "Mystery"),
        };
        mPicture.Sprite = Content.Get<Sprite>($"common/{picture}");
        Node.Name = name;
    }

    public override bool CheckIfPickable()
    {
        if (!base.CheckIfPickable() || Clock.Now < mNextAsk) return false;
        var controls = Colliding?.GetAbove<PWInputController>();
        if (controls?.Player is not { } player || !(player.IsMe() || player.IsMyBot()) || player.GetPlayerStats() is { isKilled: true }) return false;
        mNextAsk = Clock.Now + kAsksAgain;
        string refusal = Refusal(player, controls);
        if (refusal.Length == 0) return true;
        if (player.IsMe()) PWConsoleMessageScript.Instance?.InitConsoleMessage(ScriptLocalization.Get(refusal), 0, 1, messagingLevel: MessagingLevel.LIVE_PLAYER);
        return false;
    }

    /// <summary>The room decides; the gift stays until it says that it is gone.</summary>
    public override void Pick(Node picker)
    {
        if (picker.GetAbove<PWInputController>()?.Player is not { } player) return;
        var held = player.GetPowerUp();
        player.SendPowerPickedUp(new EquippedPowerUpV2
        {
            powerUpSpawnId = powerUpId,
            powerUpType = held?.powerUpType ?? "",
            isActivationNeeded = held?.isActivationNeeded ?? false,
        }, player.IsBot());
    }

    /// <summary>Who waits on the spot gets it as soon as he may.</summary>
    protected override void OnTriggerStay(Collider other)
    {
        if (Enabled && Pickable && Clock.Now >= mNextAsk) OnTriggerEnter(other);
    }

    protected override void OnFrame()
    {
        if (Model is { Active: true }) Model.Position = new(0, 0.9f + 0.09f * MathF.Sin(Clock.Now * 2.6f + Node.WorldPosition.X));
    }

    string Refusal(Actor player, PWInputController controls)
    {
        if (player.GetTimer(Ids.PLAYER_POWER_UP_COOL_DOWN_TIMER) is { TimeLeft: >= 1 }) return "POWER UP SLOT IS IN COOLDOWN";
        if (!Game.IsBRGameMode()) return player.IsPowerUpEquipped() ? "POWER UP IS ALREADY EQUIPPED" : "";
        return powerUpType switch
        {
            Powerup.SPEED when controls.speedPowerUpSlot?.IsSlotFull == true => "SPEED SLOT IS FULL",
            Powerup.HEALTH when controls.healthPowerUpSlot?.IsSlotFull == true => "HEALTH SLOT IS FULL",
            Powerup.GRENADE when controls.grenadePowerupSlot?.IsSlotFull == true => "GRENADE SLOT IS FULL",
            _ => "",
        };
    }
}
