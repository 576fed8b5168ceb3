global using System.Numerics;
global using Engine;
global using Task = System.Threading.Tasks.Task;
global using QZ_Utility;
global using Tarsel;
global using Tarsel.Utils;
global using VelMora.Core;
global using VelMora.Core.Models;
global using VelMora.Utilities;
