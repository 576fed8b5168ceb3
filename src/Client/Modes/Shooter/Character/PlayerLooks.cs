using System.Collections;
using Protocol.Rooms;

namespace Client;

/// <summary>What is shown around a character, such as its name, bars and markers, in the colours of its side.</summary>
public static class PlayerLooks
{
    const float kPointsScale = 1.25f;

    static GameManager Game => GameManager.GetInstance();
    static Actor? Me => Game.GameData.State.MyPlayer();

    extension(PWInputController controls)
    {
        /// <summary>True if the character's side is shown in blue. In a team match that can be the red squad, if the local player belongs to it.</summary>
        public bool IsShownBlue
        {
            get
            {
                if (controls.Player is not { } player) return false;
                if (Game.IsBRGameMode()) return player.IsInMySquad();
                string blueSquad = Game.isSwitchTeamColor ? Ids.SQUADR : Ids.SQUADB;
                return player.PlayerIds()?.SquadId == blueSquad;
            }
        }

        public void SetPlayerName(string name) => controls.PlayerName.Text = Label.Escape(name);

        public void SetPlayerName() => controls.SetPlayerName(VLSDKManager.CurrentPlayer?.displayName ?? "");

        public void ShowPlayerName(bool shown) => controls.PlayerNameBar.Active = shown;

        /// <summary>True while a bush or a wall hides the name from the local player.</summary>
        public bool IsNameHidden => controls.mPlayerNameCanvas.Scale == Vector2.Zero;

        public void ShowPlayerLife()
        {
            if (controls.Player is { } player && !Game.IsBRGameMode()) controls.playerLifeWidget?.SetLife(player);
        }

        /// <summary>Shows the name of the squad above the head in a squad battle royale, except for the local player's own squad.</summary>
        public void ShowSquadName()
        {
            if (controls.squadNameWidget is not { } widget || controls.Player is not { } player) return;
            widget.Node.Active = Game.IsSquadBRGameMode() && !player.IsInMySquad();
            widget.SetSquadName(player);
        }

        public void SetPlayerNameColor() => controls.PlayerName.Color = controls.ColorIn(controls.playerNameColor);

        public void SetHealthProgressBarForTeamMatch(Bar bar) => bar.Color = controls.ColorIn(controls.HealthBarSkin);

        public void SetOtherPlayerIconColorForTeamMatch() => controls.SetRing(controls.Player.IsOnMySide());

        public void SetOtherPlayerIconColorForBR() => controls.SetRing(controls.Player.IsInMySquad());

        /// <summary>Shows or hides the ring around the feet.</summary>
        public void SetCurrentPlayerIcon(bool shown) => controls.TeamRing.Node.Active = shown;

        /// <summary>Gives the local player a light on the map DELHI_BR, where it is night.</summary>
        public void SetupLightForMap() => controls.m_Light.Active = controls.mainPlayer && Game.Map == GameMap.DELHI_BR;

        /// <summary>Shows the icon of the active power-up above the head. An empty name hides it.</summary>
        public void ShowPower(string icon)
        {
            controls.ActivePowerUpIcon.Node.Active = icon.Length > 0;
            if (icon.Length > 0) controls.ActivePowerUpIcon.Sprite = Content.Get<Sprite>(icon);
        }

        /// <summary>Updates the protection from damage and its bubble. A character has both while it has a shield or has just respawned.</summary>
        public void UpdateShield()
        {
            bool isShielded = controls.PowerUps.IsShielded || controls.GetPositionListener() is { isInvincible: true };
            if (controls.mainPlayer && controls.ShieldLook.Active && !isShielded) QZ_MiniTasks.QZ_SoundManager.Instance.PlayBeside("Shield_Fades");
            controls.ShieldLook.Active = controls.PlayerHealth.Immune = isShielded;
        }

        /// <summary>Hides the name, bars and emotes of an enemy in a bush.</summary>
        public void HideWhileHideInGrass() => controls.SetInGrass(true);

        public void ShowWhileUnHideFromGrass() => controls.SetInGrass(false);

        /// <summary>Hides the character from the local player, or shows it again. Allies only lose their bars.</summary>
        public void SetInFog(bool isInFog)
        {
            controls.IsInFog = isInFog;
            controls.UpdateVisibility();
        }

        public void ShowInGameOnboardGrassHealPrompt()
        {
            if (controls.mainPlayer && controls.IsHiding && !Me.IsSpectator())
                IngameOnboardingManager.GetInstance().ShowMsg(INGAME_PROMT_MSG.FIRST_GRASS, delay: 0);
        }

        public void ShowEmote(string emoteId) => controls.EmoteController.ShowEmote(emoteId, controls.HealthBar.Color);

        public void PlaySpawnEffect() => controls.spawnFx.Play();

        public void ShowFtueObjectiveDoneFx() => controls.PlayerObjCompilationFX.Play();

        /// <summary>Shows the arrows that point out the local player's character at its spawn point: one above the head, and one in front.</summary>
        public void ShowSpawnHolders()
        {
            controls.EastSpawnPoint.Active = controls.Facing.StartsRight;
            controls.WestSpawnPoint.Active = !controls.Facing.StartsRight;
            controls.sprMeArrow.Node.Active = true;
        }

        public void HideSpawnHolders() => controls.EastSpawnPoint.Active = controls.WestSpawnPoint.Active = controls.sprMeArrow.Node.Active = false;

        public void AttemptToDisableSpawnHolders(float seconds) => controls.Run(controls.DisableSpawnHolders(seconds));

        public IEnumerator DisableSpawnHolders(float seconds)
        {
            yield return Wait.AppSeconds(seconds);
            controls.HideSpawnHolders();
        }

        public void SetSpectatorSkin()
        {
            PWDemoCharachterSwitcher.SetSpectatorSkin(controls.Avatar);
            controls.Avatar.SortLayer = "Above";
            controls.Avatar.SortOrder = 5;
        }

        public void OnSelectSecondaryWeapon(bool isSecondary) => controls.mSecondaryWeaponCircleIcon.Active = isSecondary && controls.mainPlayer;

        public void OnSwitchWeapon()
        {
            if (!controls.mainPlayer) return;
            controls.SwitchIcon.PlaySwitchAnim();
            QZ_MiniTasks.QZ_SoundManager.Instance.PlayBeside("Weapon_Swap");
        }

        /// <summary>Stops hits and knock-outs of the character from shaking the camera.</summary>
        public void DisableCameraShakeFeedback()
        {
            DisableCameraShake(controls.PlayerHealth.DamageFeedbacks);
            DisableCameraShake(controls.PlayerHealth.DeathFeedbacks);

            static void DisableCameraShake(Feedbacks? feedbacks)
            {
                foreach (var feedback in feedbacks?.List ?? [])
                    if (feedback.Label == "Camera Shake") feedback.Active = false;
            }
        }

        /// <summary>Shows the points for a knock-out above the character that was knocked out.</summary>
        public void StartPointCollectAnim(PlayerStats stats, bool isAssist)
        {
            string score = isAssist ? MyAssistScore(stats) : $"{stats.killScore}";
            if (score is "" or "0") return;
            controls.StopPointCollectAnim();
            var points = controls.txtPoint;
            // The first time, the normal size is stored, since the animation changes it.
            if (controls.v3Scl == Vector2.Zero) controls.v3Scl = points.Node.Scale;
            var large = controls.v3Scl * kPointsScale;
            points.Text = $"+{score}";
            points.Alpha = 1;
            points.Node.Scale = large / 2;
            points.Node.ScaleTo(large.X, large.Y, 0.2f).With(Ease.OutBack);
            points.Node.MoveTo(x: null, y: 1, 1.2f);
            points.FadeTo(0, 0.5f).After(1.2f);
        }

        public void StopPointCollectAnim()
        {
            Tween.StopAll(controls.txtPoint.Node);
            controls.txtPoint.Text = "";
            controls.txtPoint.Alpha = 0;
            controls.txtPoint.Node.Position = Vector2.Zero;
        }

        Color ColorIn(TeamColorSkin skin)
        {
            if (controls.mainPlayer) return skin.PlayerColor;
            return controls.Player.IsOnMySide() ? skin.TeammateColor : skin.EnemyColor;
        }

        void SetRing(bool isFriend)
        {
            var skin = controls.PlayerIconSkin;
            controls.CurrentPlayerIcon.Color = skin.PlayerColor;
            controls.OtherPlayerIcon.Color = isFriend ? skin.TeammateColor : skin.EnemyColor;
            controls.CurrentPlayerIcon.Node.Active = controls.mainPlayer;
            controls.OtherPlayerIcon.Node.Active = !controls.mainPlayer;
        }

        void SetInGrass(bool isInGrass)
        {
            controls.IsInGrass = isInGrass;
            controls.UpdateVisibility();
        }

        // Hides by scale, because effects on an inactive node would end.
        void UpdateVisibility()
        {
            bool isInvisible = controls.IsInFog && !controls.Player.IsInMySquad();
            bool areBarsHidden = controls.IsInFog || controls.IsInGrass;
            bool isNameHidden = isInvisible || controls.IsInGrass;
            controls.mGauges.Scale = areBarsHidden ? Vector2.Zero : Vector2.One;
            controls.mPlayerNameCanvas.Scale = isNameHidden ? Vector2.Zero : Vector2.One;
            controls.EmoteController.Node.Parent!.Scale = isNameHidden ? Vector2.Zero : Vector2.One;
            controls.mEffects.Scale = isInvisible ? Vector2.Zero : Vector2.One;
            controls.Avatar.FadeTo(isInvisible ? 0 : 1, 0.15f);
        }
    }

    /// <summary>The points that the local player gets for an assist; empty if the local player gave none.</summary>
    static string MyAssistScore(PlayerStats stats)
    {
        int myIndex = Array.IndexOf(stats.assistPlayerId.Split(','), Me?.Id);
        return stats.assistScore.Split(',').ElementAtOrDefault(myIndex) ?? "";
    }
}
