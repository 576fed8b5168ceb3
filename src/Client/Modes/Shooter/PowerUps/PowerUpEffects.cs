using Protocol.Rooms;

namespace Client;

/// <summary>What a power-up does to its owner, seen and felt, for as long as the room says.</summary>
public sealed class PowerUpEffects(PWInputController controls)
{
    const float kGiant = 1.35f, kGrows = 1;

    bool mIsActive;

    static GameManager Game => GameManager.GetInstance();

    Actor? Player => Game.GameData.State.GetActorPlayer(controls.playerID);

    /// <summary>The held power-up has changed.</summary>
    public void UpdatePowerUpState()
    {
        if (Player is not { } player || player.IsSpectator() || player.GetPowerUp() is not { } held) return;
        if (player.IsMe() && held.powerUpType is (Powerup.MUSHROOM or Powerup.EXTRA_LIFE))
            IngameOnboardingManager.GetInstance().ShowMsg(held.powerUpType == Powerup.MUSHROOM ? INGAME_PROMT_MSG.EQUIP_GIANT : INGAME_PROMT_MSG.EQUIP_EXTRA_LIFE, 0.5f);
        if (held.isActivated) Begin(player, held.powerUpType);
        else if (!player.IsPowerUpEquipped()) End();
        else if (player.IsMe()) QZ_MiniTasks.QZ_SoundManager.Instance.PlayAudioClip("Power_Taken");
    }

    /// <summary>There is something to use, and nothing speaks against it.</summary>
    public bool CanActivatePowerUp()
    {
        if (!controls.IsInitialised || Player is not { } player || player.GetPowerUp() is not { isActivated: false, powerUpType.Length: > 0 } held) return false;
        if (held.powerUpType != Powerup.AMMO || controls.PlayerController.loadout?.IsEquipped(0) != false) return true;
        if (player.IsMe()) PWConsoleMessageScript.Instance?.InitConsoleMessage(ScriptLocalization.Get("SWITCH TO PRIMARY"), 0, 1, messagingLevel: MessagingLevel.LIVE_PLAYER);
        return false;
    }

    public void SendPowerUpActivatedData()
    {
        if (Player is not { } player || player.GetPowerUp() is not { isActivated: false, powerUpType.Length: > 0 } held) return;
        player.SendPowerPickedUp(new EquippedPowerUpV2
        {
            powerUpSpawnId = held.powerUpSpawnId,
            powerUpType = held.powerUpType,
            isActivationNeeded = held.isActivationNeeded,
            isActivated = true,
        }, player.IsBot());
    }

    public void Hurry(float factor)
    {
        controls.Walking.ContextSpeed = factor;
        controls.ShowPower(factor > 1 ? "power_speed" : "");
        if (factor > 1) Sound("Power_Speed");
    }

    public void PlayHeal()
    {
        if (controls.healFx.IsAlive()) controls.healFx.Play(controls.Node.WorldPosition + new Vector2(0, 1));
    }

    /// <summary>Also when he is knocked out.</summary>
    public void End()
    {
        if (!mIsActive) return;
        mIsActive = false;
        controls.ShowPower("");
        controls.PlayerConfigurator.SetSpeedPowerUp(0);
        if (controls.ShieldLook is { } shield) shield.Active = false;
        if (controls.Node.Scale.X > 1) controls.Node.ScaleTo(1, 1, 0.5f);
    }

    void Begin(Actor player, string type)
    {
        if (mIsActive) return;
        bool royale = Game.IsBRGameMode();
        if (royale && controls.Slots?.Of(type) is { } slot)
        {
            slot.AddToSlot();
            return;
        }
        mIsActive = true;
        switch (type)
        {
            case Powerup.HEALTH:
                PlayHeal();
                Sound("Power_Health");
                break;
            case Powerup.SHIELD:
                if (controls.ShieldLook is { } shield) shield.Active = true;
                Sound("Power_Shield");
                break;
            case Powerup.SPEED:
                controls.PlayerConfigurator.SetSpeedPowerUp(player.GetPlayerPowerUpData()?.speedLevel ?? 0);
                Sound("Power_Speed");
                break;
            case Powerup.AMMO:
                controls.GetWeaponConfigurator()?.AddAmmo(player.GetPlayerPowerUpData()?.ammoCount ?? 1);
                Sound("Power_Ammo");
                break;
            case Powerup.MUSHROOM:
                controls.Node.ScaleTo(kGiant, kGiant, kGrows).With(Ease.OutElastic);
                Sound("Power_Giant");
                break;
            case Powerup.EXTRA_LIFE:
                if (controls.mainPlayer && Game.IsLive)
                {
                    var data = new PopUp.Data(1);
                    data.Add("isLifeInc", true);
                    UIManager.Instance.QueuePush(ScreenId.LivesMoving, data);
                }
                break;
        }
        controls.ShowPower(IconOf(type));
    }

    public static string IconOf(string type) => type switch
    {
        Powerup.HEALTH => "power_health",
        Powerup.SHIELD => "power_shield",
        Powerup.SPEED => "power_speed",
        Powerup.AMMO => "power_ammo",
        Powerup.SUPERWEAPON => "power_super",
        Powerup.MUSHROOM => "power_mushroom",
        Powerup.EXTRA_LIFE => "power_life",
        Powerup.GRENADE => "power_grenade",
        _ => "",
    };

    void Sound(string clip)
    {
        if (controls.mainPlayer) QZ_MiniTasks.QZ_SoundManager.Instance.PlayAudioClip(clip);
    }
}
