using System.Collections;
using Protocol.Rooms;

namespace Client;

/// <summary>What is seen around a figure: name, bars, ring, marks, and the colours that say whose side he is on.</summary>
public static class PlayerLooks
{
    const float kPointsSwell = 1.25f;

    static GameManager Game => GameManager.GetInstance();
    static Actor? Me => Game.GameData.State.MyPlayer();

    extension(PWInputController controls)
    {
        /// <summary>My bullets are blue if my team is shown blue, whatever its squad is called.</summary>
        public bool IsShownBlue => controls.Player is { } player && (Game.IsBRGameMode()
            ? player.IsInMySquad()
            : player.PlayerIds()?.SquadId == (Game.isSwitchTeamColor ? Ids.SQUADR : Ids.SQUADB));

        public void SetPlayerName(string name) => controls.PlayerName.Text = Label.Escape(name);

        public void SetPlayerName() => controls.SetPlayerName(VLSDKManager.CurrentPlayer?.displayName ?? "");

        public void ShowPlayerName(bool shown) => controls.PlayerNameBar.Active = shown;

        /// <summary>A bush or a wall hides it from me.</summary>
        public bool IsNameHidden => controls.mPlayerNameCanvas.Scale == Vector2.Zero;

        public void ShowPlayerLife()
        {
            if (controls.Player is { } player && !Game.IsBRGameMode()) controls.playerLifeWidget?.SetLife(player);
        }

        /// <summary>My own squad I know.</summary>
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

        /// <summary>The ring round his feet.</summary>
        public void SetCurrentPlayerIcon(bool shown) => controls.TeamRing.Node.Active = shown;

        public void SetupLightForMap() => controls.m_Light.Active = controls.mainPlayer && Game.Map == GameMap.DELHI_BR;

        /// <summary>Shows above the head which power-up works; an empty name: none.</summary>
        public void ShowPower(string icon)
        {
            controls.ActivePowerUpIcon.Node.Active = icon.Length > 0;
            if (icon.Length > 0) controls.ActivePowerUpIcon.Sprite = Content.Get<Sprite>(icon);
        }

        /// <summary>One bubble for all that keeps harm off him.</summary>
        public void ShowShield()
        {
            bool isShielded = controls.PowerUps.IsShielded || controls.GetPositionListener() is { isInvincible: true };
            if (controls.mainPlayer && controls.ShieldLook.Active && !isShielded) QZ_MiniTasks.QZ_SoundManager.Instance.PlayBeside("Shield_Fades");
            controls.ShieldLook.Active = controls.PlayerHealth.Immune = isShielded;
        }

        /// <summary>Who hides from me has neither name nor bars, and makes no faces.</summary>
        public void HideWhileHideInGrass() => controls.SetInGrass(true);

        public void ShowWhileUnHideFromGrass() => controls.SetInGrass(false);

        /// <summary>Out of my sight; a friend only loses his bars.</summary>
        public void SetInFog(bool isInFog)
        {
            controls.IsInFog = isInFog;
            controls.ShowWhatIsNotHidden();
        }

        public void ShowInGameOnboardGrassHealPrompt()
        {
            if (controls.mainPlayer && controls.IsHiding && !Me.IsSpectator()) IngameOnboardingManager.GetInstance().ShowMsg(INGAME_PROMT_MSG.FIRST_GRASS, 0);
        }

        public void ShowEmote(string emoteId) => controls.EmoteController.ShowEmote(emoteId, controls.HealthBar.Color);

        public void PlaySpawnEffect() => controls.spawnFx.Play();

        public void ShowFtueObjectiveDoneFx() => controls.PlayerObjCompilationFX.Play();

        /// <summary>The mark where I come in, facing the way my team goes.</summary>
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
            (controls.Avatar.SortLayer, controls.Avatar.SortOrder) = ("Above", 5);
        }

        public void OnSelectSecondaryWeapon(bool isSecondary) => controls.mSecondaryWeaponCircleIcon.Active = isSecondary && controls.mainPlayer;

        public void OnSwitchWeapon()
        {
            if (!controls.mainPlayer) return;
            controls.SwitchSign.PlaySwitchAnim();
            QZ_MiniTasks.QZ_SoundManager.Instance.PlayBeside("Weapon_Swap");
        }

        /// <summary>Only what happens to me shakes my picture.</summary>
        public void DisableCameraShakeFeedback()
        {
            foreach (var list in (Feedbacks?[])[controls.PlayerHealth.DamageFeedbacks, controls.PlayerHealth.DeathFeedbacks])
                foreach (var feedback in list?.List ?? [])
                    if (feedback.Label == "Camera Shake") feedback.Active = false;
        }

        /// <summary>What a knock-out was worth rises from the one who fell.</summary>
        public void StartPointCollectAnim(PlayerStats stats, bool isAssist)
        {
            int place = Math.Max(0, Array.IndexOf(stats.assistPlayerId.Split(','), Me?.Id));
            string score = isAssist ? stats.assistScore.Split(',').ElementAtOrDefault(place) ?? "" : $"{stats.killScore}";
            if (score is "" or "0") return;
            controls.StopPointCollectAnim();
            var points = controls.txtPoint;
            if (controls.v3Scl == Vector2.Zero) controls.v3Scl = points.Node.Scale;
            var swollen = controls.v3Scl * kPointsSwell;
            points.Text = $"+{score}";
            points.Alpha = 1;
            points.Node.Scale = swollen / 2;
            points.Node.ScaleTo(swollen.X, swollen.Y, 0.2f).With(Ease.OutBack);
            points.Node.MoveTo(null, 1, 1.2f);
            points.FadeTo(0, 0.5f).After(1.2f);
        }

        public void StopPointCollectAnim()
        {
            Tween.StopAll(controls.txtPoint.Node);
            controls.txtPoint.Text = "";
            controls.txtPoint.Alpha = 0;
            controls.txtPoint.Node.Position = Vector2.Zero;
        }

        Color ColorIn(TeamColorSkin skin) => controls.mainPlayer ? skin.PlayerColor : controls.Player.IsOnMySide() ? skin.TeammateColor : skin.EnemyColor;

        void SetRing(bool isFriend)
        {
            var skin = controls.PlayerIconSkin;
            (controls.CurrentPlayerIcon.Color, controls.OtherPlayerIcon.Color) = (skin.PlayerColor, isFriend ? skin.TeammateColor : skin.EnemyColor);
            (controls.CurrentPlayerIcon.Node.Active, controls.OtherPlayerIcon.Node.Active) = (controls.mainPlayer, !controls.mainPlayer);
        }

        void SetInGrass(bool isInGrass)
        {
            controls.IsInGrass = isInGrass;
            controls.ShowWhatIsNotHidden();
        }

        // By scale, because falling and returning switch the same things on and off.
        void ShowWhatIsNotHidden()
        {
            bool isGone = controls.IsInFog && !controls.Player.IsInMySquad();
            controls.mGauges.Scale = controls.IsInFog || controls.IsInGrass ? Vector2.Zero : Vector2.One;
            controls.mPlayerNameCanvas.Scale = controls.EmoteController.Node.Parent!.Scale = isGone || controls.IsInGrass ? Vector2.Zero : Vector2.One;
            controls.mEffects.Scale = isGone ? Vector2.Zero : Vector2.One;
            controls.Avatar.FadeTo(isGone ? 0 : 1, 0.15f);
        }
    }
}
