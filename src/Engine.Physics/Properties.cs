using System.Runtime.CompilerServices;

[assembly: InternalsVisibleTo("Vostrane.Tests")]
