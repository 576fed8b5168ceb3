using QZ_MiniTasks;

namespace Client;

/// <summary>Finds the figures of the running scene, and decides when and how fast they walk and what can be heard.</summary>
public static class PlayerControl
{
    extension(GameManager game)
    {
        /// <summary>Id of the local player. Classic rooms have a Game, and all others a State.</summary>
        string? MyId => game.GameData.Game != null ? game.GameData.GetMyPlayer()?.Id : game.GameData.State.MyPlayer()?.Id;

        public AcsLobbyPlayerController? GetMyPlayerController() => game.GetPlayerController(game.MyId);
        public AcsLobbyPlayerController? GetPlayerController(string? playerId) => Find(game.GameObjectData.PlayersDict, playerId);
        public ClassicFigure? GetMyClassicFigure() => game.GetClassicFigure(game.GameData.GetMyPlayer()?.Id);
        public ClassicFigure? GetClassicFigure(string? playerId) =>
            Find(game.GameObjectData.ClassicFigures, playerId) ?? Find(game.GameObjectData.SRPlayersDict, playerId);

        /// <summary>All figures in the running match of a classic room.</summary>
        public IEnumerable<ClassicFigure> ClassicPeople() =>
            game.GameObjectData.ClassicFigures.Values.Concat(game.GameObjectData.SRPlayersDict.Values).Where(figure => figure.IsAlive());

        /// <summary>Applies the latest positions in the room's data to the figures of all other players.</summary>
        public void UpdatePlayerPositions()
        {
            foreach (var figure in game.ClassicPeople()) figure.UpdatePlayerPosition();
        }

        public float PlayerWalkSpeed(bool isGhost, bool IsDevil, bool petSpeedPower)
        {
            // Null if there are no room settings. Then pets have no power either.
            double? speedSetting = game.GameData.State.GeneralSettings()?.playerSpeed ?? game.GameData.Game?.GameSettings?.PlayerSpeed;
            WalkRules walk = MatchFamilies.WalkIn(game.Mode);
            float speed = (float)(speedSetting ?? 1) * walk.Speed;
            bool isPetHelping = speedSetting != null && petSpeedPower && !isGhost;
            if (isPetHelping) speed = game.SetPetSpeedPower(speed, IsDevil);
            return speed * walk.SpeedFactor(isGhost, IsDevil);
        }

        /// <summary>Remembers by how much this pet raises its owner's speed.</summary>
        public void SetPetSpeedPower(PetData? petData)
        {
            if (petData == null || game.PlayerPetManager is not { } pets) return;
            game.devilSpeedPower = pets.GetPetPowerUpBasedOnType(PetPowerType.DevilSpeed, petData, game.Mode);
            game.pumbleSpeedPower = pets.GetPetPowerUpBasedOnType(PetPowerType.PumbleSpeed, petData, game.Mode);
        }

        /// <summary>Returns the speed with the pet's power. Despite its name, this changes nothing.</summary>
        public float SetPetSpeedPower(float playerSpeed, bool IsDevil)
        {
            float speedPower = IsDevil ? game.devilSpeedPower : game.pumbleSpeedPower;
            return playerSpeed * (1 + speedPower);
        }

        /// <summary>True while a panel is open above the map, so that the player stands still.</summary>
        internal bool IsHeldByPanel => game.GameObjectData.PanelsOverMap.Count > 0;

        /// <summary>Called when a panel opens above the map. The player stands still until all such panels are closed.</summary>
        /// <param name="mode">InCam_AdminUI_Emergency also hides the bars and the task list.</param>
        internal void HoldMe(Component panel, PlayerCanvasMode mode = PlayerCanvasMode.eInGameUI)
        {
            game.GameObjectData.PanelsOverMap.Add(panel);
            game.PlayerCanvasMode = mode;
        }

        /// <summary>Called when a panel above the map has closed. Lets the player walk again if it was the last one.</summary>
        internal void ReleaseMe(Component panel)
        {
            if (game.GameObjectData.PanelsOverMap.Remove(panel)) game.LetMeGoOn();
        }

        /// <summary>Lets the player walk again, unless another panel is open or nobody may walk in the match at the moment.</summary>
        internal void LetMeGoOn()
        {
            if (game.IsHeldByPanel || MatchFamilies.Current is not { AllowsWalking: true }) return;
            if (game.PlayerCanvasMode is PlayerCanvasMode.eInGameUI or PlayerCanvasMode.InCam_AdminUI_Emergency)
                game.PlayerCanvasMode = PlayerCanvasMode.eInGameMap;
        }

        /// <summary>Starts the sounds of the map if the player is looking at it, else stops them.</summary>
        public void SetPlayerMovementSounds()
        {
            if (game.PlayerCanvasMode != PlayerCanvasMode.eInGameMap)
            {
                game.StopAllMapRelatedSounds();
                return;
            }
            QZ_MapRoomSoundManager.Instance?.EnableRoomSounds();
            QZ_MiniTasksManager.mInstance?.CheckAndPlaySabotageActiveClip();
        }

        /// <summary>Centres the joysticks when the player returns to the map, so that an old push doesn't count.</summary>
        public void SetPlayerMovementRestrictions()
        {
            // In the enum, the modes after eInGameMap stand for open screens.
            bool isScreenOpen = game.PlayerCanvasMode > PlayerCanvasMode.eInGameMap;
            if (!isScreenOpen) game.GetMyClassicFigure()?.ResetJoysticks();
        }

        /// <summary>Sets whether the local player's figure ignores joystick and keys. Works only in Pool Party, in the Playground and on the island.</summary>
        public void SetIgnoreJoystickInput(bool shouldIgnore)
        {
            Component? me = Find(game.GameObjectData.SRPlayersDict, game.MyId);
            me ??= Find(game.GameObjectData.DPGPlayersDict, game.MyId);
            if (me is ISteeredFigure figure) figure.ignoreJoystickMovement = shouldIgnore;
        }

        public void StopAllMapRelatedSounds()
        {
            QZ_MapRoomSoundManager.Instance?.StopPlayingRoomSounds();
            QZ_SoundManager.Instance.StopAudioClip(QZ_AudioSourceFor.ePlayerMovementSource);
            QZ_SoundManager.Instance.StopAudioClip(QZ_AudioSourceFor.eSabotage);
        }

        public void MultiTouchEnable(bool value) => Pointer.MultiTouch = value;

        public void DestroyBody(Component? deadbodyScript)
        {
            if (deadbodyScript.IsAlive()) deadbodyScript.Node.Destroy();
        }
    }

    /// <summary>The figure of a player; null if there is none or it has been destroyed.</summary>
    internal static T? Find<T>(Dictionary<string, T> figures, string? playerId) where T : Component
    {
        if (playerId is null || !figures.TryGetValue(playerId, out var figure)) return null;
        return figure.IsAlive() ? figure : null;
    }
}
