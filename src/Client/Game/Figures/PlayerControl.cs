using QZ_MiniTasks;

namespace Client;

/// <summary>The figures of the running scene: who they are, how fast they walk, how far they see and what they hear.</summary>
public static class PlayerControl
{
    extension(GameManager game)
    {
        string? MyId => game.GameData.Game != null ? game.GameData.GetMyPlayer()?.Id : game.GameData.State.MyPlayer()?.Id;

        public AcsLobbyPlayerController? GetMyPlayerController() => game.GetPlayerController(game.MyId);
        public AcsLobbyPlayerController? GetPlayerController(string? playerId) => Find(game.GameObjectData.PlayersDict, playerId);
        public ClassicFigure? GetMyClassicFigure() => game.GetClassicFigure(game.GameData.GetMyPlayer()?.Id);
        public ClassicFigure? GetClassicFigure(string? playerId) =>
            Find(game.GameObjectData.ClassicFigures, playerId) ?? Find(game.GameObjectData.SRPlayersDict, playerId);

        /// <summary>Everybody in the running match of a classic room.</summary>
        public IEnumerable<ClassicFigure> ClassicPeople() =>
            game.GameObjectData.ClassicFigures.Values.Concat(game.GameObjectData.SRPlayersDict.Values).Where(figure => figure.IsAlive());

        /// <summary>All go to where the room has them now.</summary>
        public void UpdatePlayerPositions()
        {
            foreach (var figure in game.ClassicPeople()) figure.UpdatePlayerPosition();
        }

        public float PlayerWalkSpeed(bool isGhost, bool IsDevil, bool petSpeedPower)
        {
            var room = game.GameData.Game?.GameSettings;
            double? set = game.GameData.State.GeneralSettings()?.playerSpeed ?? room?.PlayerSpeed;
            WalkRules walk = MatchFamilies.WalkIn(game.Mode);
            float speed = (float)(set ?? 1) * walk.Speed;
            if (set != null && petSpeedPower && !isGhost) speed = game.SetPetSpeedPower(speed, IsDevil);
            return speed * walk.Haste(isGhost, IsDevil);
        }

        public void SetPetSpeedPower(PetData? petData)
        {
            if (petData == null || game.PlayerPetManager is not { } pets) return;
            game.devilSpeedPower = pets.GetPetPowerUpBasedOnType(PetPowerType.DevilSpeed, petData, game.Mode);
            game.pumbleSpeedPower = pets.GetPetPowerUpBasedOnType(PetPowerType.PumbleSpeed, petData, game.Mode);
        }

        public float SetPetSpeedPower(float playerSpeed, bool IsDevil) => playerSpeed * (1 + (IsDevil ? game.devilSpeedPower : game.pumbleSpeedPower));

        /// <summary>Something lies over the map, and I stand still.</summary>
        internal bool IsHeldByPanel => game.GameObjectData.PanelsOverMap.Count > 0;

        /// <summary>I stand still, without buttons, until that panel has gone and all others with it.</summary>
        /// <param name="mode">InCam_AdminUI_Emergency puts the bars and the list of tasks away, too.</param>
        internal void HoldMe(Component panel, PlayerCanvasMode mode = PlayerCanvasMode.eInGameUI)
        {
            game.GameObjectData.PanelsOverMap.Add(panel);
            game.PlayerCanvasMode = mode;
        }

        /// <summary>The panel has gone.</summary>
        internal void ReleaseMe(Component panel)
        {
            if (game.GameObjectData.PanelsOverMap.Remove(panel)) game.LetMeGoOn();
        }

        /// <summary>I walk on, unless another panel or the match itself still holds me, or I have left it.</summary>
        internal void LetMeGoOn()
        {
            if (game.IsHeldByPanel || MatchFamilies.Current is not { LetsRoam: true }) return;
            if (game.PlayerCanvasMode is PlayerCanvasMode.eInGameUI or PlayerCanvasMode.InCam_AdminUI_Emergency)
                game.PlayerCanvasMode = PlayerCanvasMode.eInGameMap;
        }

        /// <summary>The map is heard only while the player looks at it.</summary>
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

        /// <summary>Whoever comes back to the map has to push his stick anew.</summary>
        public void SetPlayerMovementRestrictions()
        {
            if (game.PlayerCanvasMode <= PlayerCanvasMode.eInGameMap) game.GetMyClassicFigure()?.ResetJoysticks();
        }

        /// <summary>While a round leads me, my stick and keys move nothing.</summary>
        public void SetIgnoreJoystickInput(bool shouldIgnore)
        {
            Component? me = Find(game.GameObjectData.SRPlayersDict, game.MyId);
            if ((me ?? Find(game.GameObjectData.DPGPlayersDict, game.MyId)) is ISteeredFigure figure) figure.ignoreJoystickMovement = shouldIgnore;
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

    /// <summary>What still stands for that player.</summary>
    internal static T? Find<T>(Dictionary<string, T> figures, string? playerId) where T : Component =>
        playerId != null && figures.TryGetValue(playerId, out var figure) && figure.IsAlive() ? figure : null;
}
