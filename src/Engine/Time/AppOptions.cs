namespace Engine;

/// <summary>How the game is started.</summary>
/// <param name="Content">Path of the content folder.</param>
/// <param name="Data">Path of the folder for the player's data.</param>
/// <param name="Speed">Speed of app time; 1 is normal.</param>
/// <param name="Seed">Seed of <see cref="App.Random"/>; null for different random numbers at each start.</param>
/// <param name="Date">Date and time at which the game begins, in UTC; null for the present.</param>
/// <param name="Icon">Name of the image for the window's icon.</param>
/// <param name="BootPicture">Name of the image that fills the window while the game starts, with <paramref name="BootLogo"/> on it.</param>
public record AppOptions(
    string Content, string Data, bool Headless = false, float Speed = 1, int? Seed = null, DateTime? Date = null,
    string Icon = "", string BootPicture = "", string BootLogo = "");
