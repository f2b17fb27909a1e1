using System.Runtime.CompilerServices;

[assembly: InternalsVisibleTo("Vostrane.Engine.Physics")]
[assembly: InternalsVisibleTo("Vostrane.Engine.Screen")]
[assembly: InternalsVisibleTo("Vostrane.Tests")]
