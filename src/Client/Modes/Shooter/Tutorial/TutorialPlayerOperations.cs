using System.Collections;

namespace Client;

/// <summary>What tutorials do with the player's hero and the HUD.</summary>
public static class TutorialPlayerOperations
{
    const int kFullHealth = 100;
    const float kPowerHandScale = 1.5f;

    extension(PWTutorialGameManager manager)
    {
        PWInputController? Controls => manager.mainPlayer.IsAlive() ? manager.mainPlayer.InputController : null;
        FtueGunLoadout? Guns => manager.Loadout as FtueGunLoadout;

        /// <summary>Lets the player walk and shows the joystick for it, or stops the player and hides the joystick.</summary>
        public void ShowMovementJoystick(bool value)
        {
            if (!value) manager.mMovementJoysitck.Release();
            manager.mMovementJoysitck.Node.Active = value || manager.alwaysShowJoysticks;
            if (!manager.characterMovement.IsAlive()) return;
            manager.characterMovement.Forbidden = !value;
            if (value) return;
            manager.characterMovement.Reset();
            manager.topdownCOntroller?.Velocity = Vector2.Zero;
        }

        public void ShowShootAimJoystick(bool value)
        {
            if (!value) manager.mAimJoysitck.Release();
            manager.mAimJoystickHolder.Active = value || manager.alwaysShowJoysticks;
        }

        public void AmmoBar(bool shown)
        {
            if (manager.Controls?.AmmoBar is { } bar) bar.Node.Active = shown;
        }

        /// <summary>Turns the cone of vision on or off. Players see no difference: there is no fog of war, and the laser shows the direction.</summary>
        public void ConeVision(bool on) => manager.Controls?.coneOfVision2D.Enabled = on;

        public void PowerUpBar(bool shown) => manager.Controls?.PowerUpProgressBar.Shown = shown;

        /// <summary>Hides everything above and around the hero. Each part is shown again when it is needed.</summary>
        internal void ShowHeroAlone()
        {
            manager.ConeVision(false);
            manager.AmmoBar(false);
            manager.HealthBarSetAndShow(false);
            manager.PlayerName(false);
            manager.PowerUpBar(false);
            manager.Controls?.SetCurrentPlayerIcon(false);
            manager.Controls?.sprMeArrow.Node.Active = false;
        }

        public void PlayerName(bool shown) => manager.Controls?.ShowPlayerName(shown);

        public void HealthBarShow(bool shown)
        {
            if (manager.Controls is { } controls) controls.HealthBar.Shown = shown;
        }

        public void HealthBarSetAndShow(bool shown)
        {
            manager.HealthBarShow(shown);
            if (shown) manager.InitHealthBy(kFullHealth, kFullHealth, showHealthBar: true);
        }

        public void InitHealthBy(int curr, int max, bool showHealthBar)
        {
            if (manager.Controls is not { } controls) return;
            controls.HealthBar.Shown = showHealthBar;
            controls.PlayerHealth.Maximum = max;
            // When a hero is enabled for the first time, Current is set to Initial.
            controls.PlayerHealth.Initial = controls.PlayerHealth.Current = curr;
        }

        /// <param name="fHealthPer">The new health, in percent of the full health.</param>
        public void InitHealthByPer(float fHealthPer, bool showHealthBar)
        {
            if (manager.Controls is not { } controls) return;
            controls.HealthBar.Shown = showHealthBar;
            controls.PlayerHealth.Initial = controls.PlayerHealth.Current = (int)(fHealthPer / 100 * controls.PlayerHealth.Maximum);
        }

        /// <summary>Heals the hero, and shows the health bar.</summary>
        /// <param name="fHealthPer">The restored health, in percent of the full health.</param>
        public void UpdateHealthBy(float fHealthPer)
        {
            if (manager.Controls is not { } controls) return;
            controls.HealthBar.Shown = true;
            var health = controls.PlayerHealth;
            int gained = (int)(fHealthPer / 100 * health.Maximum);
            health.Initial = health.Current = Math.Min(health.Maximum, health.Current + gained);
        }

        public void PlayerLaser(bool on) => MyPumbleWarsManager.Instance?.PlayerLaser(on);
        public void PlayerAutoAim(bool on) => MyPumbleWarsManager.Instance?.ToggleAutoAim(on);

        public void ShowFtueObjectiveDoneFx() => manager.Controls?.ShowFtueObjectiveDoneFx();

        /// <summary>Plays the effect of a health power-up, whatever the argument.</summary>
        public void SetPowerupEffectOnAvatar(bool isShow)
        {
            manager.Controls?.PickedFeedback.Play();
            manager.Controls?.PowerUps.PlayHeal();
        }

        public void ShowGrenateCurve() => manager.GrenadeCurve?.ShowCurve();

        public void HideGrenateCurve() => manager.GrenadeCurve?.HideCurve();

        public void ShowShootText(string sText)
        {
            if (manager.txtShootingStyle is not { } label) return;
            label.Text = sText;
            label.Node.Active = true;
        }

        public void HideShootText()
        {
            if (manager.txtShootingStyle is { } label) label.Node.Active = false;
        }

        public void SetPowerHandAnim(bool isShow) => manager.mPowerHandAnimation?.Show(isShow, HintHand.kTap, kPowerHandScale);
        public void SetLeftHandAnim(bool isShow, int iType) => manager.mLeftHandAnimation?.Show(isShow, iType);
        public void SetRightHandAnim(bool isShow, int iType) => manager.mRightHandAnimation?.Show(isShow, iType);

        internal void HideAllHands()
        {
            manager.SetPowerHandAnim(false);
            // A hidden hand ignores the type of its movement.
            manager.SetLeftHandAnim(isShow: false, iType: 0);
            manager.SetRightHandAnim(isShow: false, iType: 0);
        }

        public void HideAllButtons()
        {
            manager.btnSkipButton.Node.Active = false;
            manager.HideNextButton();
            manager.btnExitButton.Node.Active = false;
        }

        /// <summary>Hides the button NEXT. No step needs it, since each one ends by itself or with an action of the player.</summary>
        public void HideNextButton() => manager.btnNextButton.Node.Active = false;

        public void ActivateLoadout()
        {
            manager.Guns?.Activate();
            manager.mSuper.Active = true;
        }

        public void SwitchToPrimary() => manager.Guns?.SwitchWeapon((int)WeaponSlotType.PRIMARY);
        public void SwitchToSecondary() => manager.Guns?.SwitchWeapon((int)WeaponSlotType.SECONDARY);

        /// <summary>Sets the charge that the super weapon has while the player learns to throw grenades.</summary>
        public void SetSuperWeaponProgressTo() => manager.Guns?.SetSuperWeaponProgressTo(100 * MatchRules.Of<TutorialRules>().SuperAtGrenade);

        /// <summary>Lets hits charge the super weapon completely from now on. Despite its name, doesn't change the present charge.</summary>
        public void SetSuperWeaponProgressToPer() => manager.Guns?.SetSuperWeaponProgressToPer(100);

        /// <summary>Charges the super weapon for one hit.</summary>
        public void UpdateSecondaryWeaponProgress() => manager.Guns?.UpdateSuperWeaponProgress(FtueGunLoadout.kOneHit);

        /// <summary>Called when a bullet of the player has hit a toy. Charges the super weapon, unless the toys are protected.</summary>
        public void OnDamage()
        {
            if (!manager.Toys.IsSkipDamageByInternal) manager.UpdateSecondaryWeaponProgress();
        }

        /// <summary>Shows a trail of arrows to a target, after half a second.</summary>
        public IEnumerator SetArrowByFromAndToPos(Node target)
        {
            yield return Wait.Seconds(0.5f);
            manager.srTargetSpotArrow?.Lead(manager.mainPlayer?.Node, target, isWay: true);
        }

        /// <summary>Shows a trail of dots to a target, after half a second.</summary>
        public IEnumerator SetLineByFromAndToPos(Node target)
        {
            yield return Wait.Seconds(0.5f);
            manager.srTargetSpotArrow?.Lead(manager.mainPlayer?.Node, target, isWay: false);
        }

        public void StopTargetArrow() => manager.srTargetSpotArrow?.Stop();

        internal void LeaveForHome()
        {
            var game = GameManager.GetInstance();
            game.EndOfflineScene();
            game.PlayerCanvasMode = PlayerCanvasMode.eGameOptionsMenu;
            QZUIManager.Instance.GoHome(new ScreenNavigationArgs(showLoadingAnim: true));
        }
    }
}
